import { Injectable, inject, signal } from '@angular/core';
import { TAG_API_ACCESS_TOKEN, TAG_IS_USER_ID, TAG_IS_USER_ROLE, TAG_USER_DETAILS } from './constants';
import { Id, sameId } from './identifiers';
import { LocalStore } from './local-store';

/** The employee's row as the server gives it, as far as many screens read it. */
export interface UserDetails {
  id: Id;
  emp_id: Id;
  emp_name: string;
  emp_email: string;
  emp_mobile: Id;
  emp_type_ref_id: Id;
  organization_ref_id: Id;
  plant_ref_id: Id;
  /** 1 for the head of an area. */
  area_employee_role: Id | null;
  [field: string]: unknown;
}

export type Role = 'user' | 'plant admin' | 'org admin' | 'plant super admin' | '5';

const roles: Role[] = ['user', 'plant admin', 'org admin', 'plant super admin', '5'];

const accessTypes = {
  user: 'user',
  'plant admin': 'plantadmin',
  'org admin': 'orgadmin',
  'plant super admin': 'plantsadmin',
  '5': '5',
} as const;

/** Roles are numbered from 1; "5" is the plant safety officer. Whoever has no known role is a user. */
export function getRoleById(id: unknown): Role {
  return roles.find((_, index) => sameId(index + 1, id)) ?? 'user';
}

/** Who is signed in, read afresh from the local store at every question. */
@Injectable({ providedIn: 'root' })
export class SignedInUser {
  private readonly store = inject(LocalStore);

  /** Permits are the only feature that this user landed on. */
  readonly onlyEPTW = signal(false);

  get userId(): string {
    return this.store.get(TAG_IS_USER_ID) ?? '';
  }

  get role(): Role {
    return getRoleById(this.store.get(TAG_IS_USER_ROLE));
  }

  get details(): UserDetails | null {
    return this.store.json(TAG_USER_DETAILS);
  }

  /** The word for the role in requests. */
  getXAccessType() {
    return accessTypes[this.role];
  }

  getUserType() {
    return this.getXAccessType();
  }

  isUser(): boolean {
    return this.role === 'user';
  }

  isPlnatAdmin(): boolean {
    return this.role === 'plant admin';
  }

  isPlnatSuperAdmin(): boolean {
    return this.role === 'plant super admin';
  }

  isPlantSafetyOfficer(): boolean {
    return this.role === '5';
  }

  isORGAdmin(): boolean {
    return this.role === 'org admin';
  }

  getORGId(): Id {
    return this.details?.organization_ref_id ?? '';
  }

  getPlantId(): Id {
    return this.details?.plant_ref_id ?? '';
  }

  getLoginUserName(): string {
    return this.details?.emp_name ?? '';
  }

  isLoginUserAreaHead(): boolean {
    return sameId(this.details?.area_employee_role, 1);
  }

  getNodeToken(): string | null {
    return this.store.get(TAG_API_ACCESS_TOKEN);
  }

  /** Whose notices the server is asked for. */
  getNotiData() {
    const plant = this.getPlantId();
    const type = this.getXAccessType();
    if (type === 'user') return { id: plant, plant_ref_id: plant, type };
    return { id: type === 'orgadmin' ? this.getORGId() : plant, type };
  }
}
