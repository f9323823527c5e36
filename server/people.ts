/*
 * Signs people in and out and answers questions about employees, their profiles and departments. A
 * sign-in makes a random token and stores its hash with the person's id in data.sessions; whoIs
 * goes the same way back, and signing out or changing the password removes such entries. The
 * handlers look among the employees of the caller's organisation and narrow them by plant,
 * department or area. Failed checks throw a Refusal, before anything is changed.
 */
import { createHash, randomBytes } from 'node:crypto';
import { find, ours, Refusal, text, type Fields, type Handler, type Handlers, type Uploads } from './call';
import { hashPassword, isPassword } from './passwords';
import type { Data } from './store';
import { select } from './where-data';

/**
 * The stored row of a person. Passwords and sessions are kept apart from it, under the person's
 * id, so handlers can send whole rows out.
 */
export interface Employee {
  id: number;
  emp_id: string;
  emp_name: string;
  emp_email: string;
  emp_mobile: string;
  /** 1 user, 2 plant admin, 3 organisation admin, 4 plant super admin, 5 safety officer */
  emp_type_ref_id: number;
  organization_ref_id: number;
  plant_ref_id: number;
  department_ref_id: number;
  department_name: string;
  designation_name: string;
  /** 1 when the person heads the areas of `area_ref_id` */
  area_employee_role: number;
  /** Identifiers joined by commas */
  area_ref_id: string;
  emp_profilepic: string | null;
  /** Part in electronic permits: 0 initiator, 1 custodian, 2 issuer, 3 gas tester, 4 isolator, 6 trainer */
  eptw_type: number | null;
  /** 1 shift in-charge, 2 unit head, 3 and 4 heads of a department */
  head_type: number | null;
}

/** Custodians look after the permits of all initiators. */
export const isCustodian = ({ eptw_type }: Employee): boolean => eptw_type === 1;

/**
 * Compares strictly, so an id that is still text finds nobody. Nobody found gives null, which lets
 * callers pass an empty assignee.
 */
export const nameOf = (data: Data, id: unknown): string | null =>
  data.employees.find((row) => row.id === id)?.emp_name ?? null;

// The sign-in screen knows these two texts and shows its own in their place.
const unknownUser = 'Oops! This user is not available';
const wrongPassword = 'Invalid Credentials';

/**
 * Sessions are stored under this hash, so the stored data does not contain the tokens themselves.
 * Each look-up has to hash the token first.
 */
const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');

export function signIn(record: Fields, data: Data): object {
  const name = text(record['username']).toLowerCase();
  // The case of an e-mail address does not count; a mobile number has to match exactly.
  const person = data.employees.find(
    ({ emp_email, emp_mobile }) => name === emp_email.toLowerCase() || name === emp_mobile,
  );
  if (!person) throw new Refusal(unknownUser, 401);
  if (!isPassword(String(record['password']), data.passwords[person.id])) {
    throw new Refusal(wrongPassword, 401);
  }
  // The token leaves the server only in this answer; afterwards it can be recognised but not read
  // back.
  const token = randomBytes(32).toString('hex');
  data.sessions[hashToken(token)] = person.id;
  return { data: { token, type: person.emp_type_ref_id, userId: person.id } };
}

export function whoIs(token: string, data: Data): Employee {
  // An unknown token gives undefined here, which matches no employee and ends in the refusal
  // below.
  const id = data.sessions[hashToken(token)];
  const person = data.employees.find((employee) => employee.id === id);
  if (!person) throw new Refusal('Please sign in again.', 401);
  return person;
}

export function signOut(token: string, data: Data): object {
  // Removes this one session; the person stays signed in on other devices. Signing out twice does
  // no harm.
  delete data.sessions[hashToken(token)];
  return {};
}

/** Signs the person out everywhere else: somebody may have learnt the old password. */
export function changePassword(record: Fields, token: string, data: Data): object {
  const { id } = whoIs(token, data);
  const { oldPassword, newPassword, confirmNewPassword } = record;
  if (!isPassword(String(oldPassword), data.passwords[id])) {
    throw new Refusal('The old password is not right.');
  }
  // The type check comes first, so that a missing new password is refused and not stored as the
  // text "undefined".
  if (typeof newPassword !== 'string' || !newPassword || newPassword !== confirmNewPassword) {
    throw new Refusal('Password not matching.');
  }
  data.passwords[id] = hashPassword(newPassword);
  // The session that asked for the change stays; without this check the person would be signed out
  // here as well.
  const own = hashToken(token);
  for (const [session, person] of Object.entries(data.sessions)) {
    if (person === id && session !== own) delete data.sessions[session];
  }
  return { message: 'Password updated successfully.' };
}

/**
 * Without an area everybody passes. Otherwise the area must be one of the identifiers: "311" fits
 * "311,312", while "31" does not.
 */
const worksIn = (employee: Employee, area: unknown) =>
  !text(area) || employee.area_ref_id.split(',').includes(text(area));

/**
 * Plant and department must both match, so a request that leaves one of them out gets an empty
 * list.
 */
const colleagues: Handler = (record, { data, caller }) => ({
  data: ours(data.employees, caller).filter(
    (employee) =>
      String(employee.plant_ref_id) === text(record['plantRefID']) &&
      String(employee.department_ref_id) === text(record['deptRefID']) &&
      worksIn(employee, record['area_ref_id']),
  ),
});

export const people: Handlers = {
  'emp/user-details'(record, { data, caller }) {
    // Without a user_id the question is about the caller.
    const id = text(record['user_id']);
    return { data: [id ? find(ours(data.employees, caller), id) : caller] };
  },
  'emp/profile'(record, { data, caller, fileUrl }) {
    const { emp_profilepic } = find(ours(data.employees, caller), record['emp_id']);
    return { emp_profilepic: [{ emp_profilepic: emp_profilepic && fileUrl(emp_profilepic) }] };
  },
  'emp/profile/save'(record, { caller }) {
    const name = text(record['name']);
    if (!name) throw new Refusal('Please enter a name.');
    caller.emp_name = name;
    return { message: 'Profile updated successfully.' };
  },
  // No push service stands behind the stand-in.
  'emp/register/player': () => ({}),
  'emp/version_check': () => ({
    data: [
      {
        is_force_update: 'false',
        ios_b_version: 0,
        ios_message: '',
        android_b_version: 0,
        android_message: '',
      },
    ],
  }),
  'emp/dept/byplant'(record, { data, caller }) {
    // Departments with at least one employee of the caller's organisation in the area. The others
    // are left out below, as there would be nobody to choose from.
    const staffed = new Set(
      ours(data.employees, caller)
        .filter((employee) => worksIn(employee, record['area_ref_id']))
        .map((employee) => employee.department_ref_id),
    );
    return {
      data: data.departments
        .filter(
          ({ id, plant_ref_id }) => String(plant_ref_id) === text(record['plantRefID']) && staffed.has(id),
        )
        .map(({ id, department_name }) => ({ department_ref_id: id, department_name })),
    };
  },
  'emp/dept/empByDept': colleagues,
  'emp/dept/empsByDept': colleagues,
  'emp/list'(query, { data, caller }) {
    // Only these columns can be used in the conditions of the query. The name of the plant is
    // added afterwards, for the rows of the page alone.
    const { data: rows, pages } = select(ours(data.employees, caller), query, {
      'employee.id': (row) => row.id,
      'employee.organization_ref_id': (row) => row.organization_ref_id,
      'employee.plant_ref_id': (row) => row.plant_ref_id,
      'employee.emp_type_ref_id': (row) => row.emp_type_ref_id,
      'employee.eptw_type': (row) => row.eptw_type,
    });
    return {
      data: rows.map((row) => ({ ...row, plantname: find(data.plants, row.plant_ref_id).name })),
      pages,
    };
  },
};

export const pictureUploads: Uploads = {
  'users/profile-image'(record, [picture], data) {
    // Checked before the employee is looked up, so an upload without a file leaves the old picture
    // in place.
    if (!picture) throw new Refusal('No picture came.', 400);
    find(data.employees, record['id']).emp_profilepic = picture;
  },
};
