import { dateText } from '../../core/dates';
import { isOn, storedList, unreadable } from '../../core/stored';
import type { Labelled } from '../../ui/lists/label-card';
import { filesIn } from '../documents';
import { type Permit, typeOf } from '../permit';
import { protectionOf } from '../protection';
import { RESCUE_DUTIES } from '../rescue-plan-text';
import { type PermitStep, STEPS, type StepName } from '../steps';
import { detailsRows, locationText } from './details-rows';
import type { Versions } from './versions';

/** What the cards tell from. */
interface Recorded {
  permit: Permit;
  versions: Versions;
  /** The custodian who has changed the permit */
  editor: string;
  /** The line that opens what was answered at the stage */
  checklist: Labelled;
}

interface StageCard {
  heading: string;
  rows: readonly Labelled[];
}

/** How a card tells of a step. */
interface Layout {
  heading: string;
  /** What the labels call whoever has acted. Without it there are only the step's own lines. */
  person?: string;
  /** Holds the person's name, where it isn't the one that the step names. */
  who?: keyof Permit;
  /** In place of "Issuer Name: " and the like */
  nameLabel?: string;
  textLabel?: string;
  /** What only this step tells */
  own?: (recorded: Recorded) => Labelled[];
}

type Told = Exclude<StepName, 'created'>;

const LAYOUTS: Readonly<Record<Told, Layout>> = {
  custodian: { heading: 'Permit Details By Custodian', own: custodianRows },
  issuer: { heading: 'Permit Details By Issuer', person: 'Issuer', own: issuerRows },
  acceptance: { heading: 'Confirm Acceptance', person: 'Initiator', own: initiatedBy },
  talk: { heading: 'TBT Talks', own: talkRows },
  talkReview: {
    heading: 'TBT Review By Initiator',
    person: 'Initiator',
    // As initiators have typed it
    who: 'field_initiator_name',
    textLabel: 'Initiator Comment: ',
    own: ({ permit }) => [{ label: 'Toolkit Trainer Name: ', value: permit.trainer_name }],
  },
  gasTest: { heading: 'Action Taken By Gas Tester', person: 'Gas Tester' },
  isolation: { heading: 'Action Taken By Isolator', person: 'Isolator' },
  completion: { heading: 'Initiator Completion', person: 'Initiator', own: initiatedBy },
  restoration: { heading: 'Action Taken By Isolator (Energy Restoration)', person: 'Isolator' },
  closing: {
    heading: 'Permit Closure Details',
    person: 'Issuer',
    nameLabel: 'Closure Name: ',
    own: ({ permit }) => [
      { label: 'Date Time: ', value: dateText(permit.close_date, 'yyyy-MM-dd HH:mm:ss') },
      duration(permit.issuer_response_date, permit.close_date),
    ],
  },
  cancelling: { heading: 'Permit Cancelled', own: cancelledRows },
};

/** The papers of a trainer. They are no step, so that no timeline offers them. */
const TRAINER_CODE = '12';

const toldBy = (code: string) =>
  (Object.keys(LAYOUTS) as Told[]).find((name) => code === String(STEPS[name].code));

/** What was recorded at a step, by its code. */
export function stageCards(code: string, recorded: Recorded): StageCard[] {
  if (code === String(STEPS.created.code)) return createdCards(recorded);
  if (code === TRAINER_CODE) return [{ heading: 'Toolkit Trainer', rows: trainerRows(recorded) }];
  const name = toldBy(code);
  return name ? [{ heading: LAYOUTS[name].heading, rows: rowsOf(name, recorded) }] : [];
}

/** How to ask for what was answered at a step; undefined where there are no questions. */
export function answersQuery(code: string, permit: Permit) {
  const name = toldBy(code);
  const { questions, whoId }: Partial<PermitStep> = name ? STEPS[name] : {};
  if (!questions || !whoId) return undefined;
  return {
    checklistId: name === 'talk' ? permit.toolkitChecklist_ref_id : permit.checklist_id,
    eptw_id: permit.id,
    submitById: permit[whoId],
    question_for: questions,
  };
}

function rowsOf(name: Told, recorded: Recorded): Labelled[] {
  const step: PermitStep = STEPS[name];
  const { own, person, who = step.who, ...layout } = LAYOUTS[name];
  const ownRows = own?.(recorded) ?? [];
  if (!person) return ownRows;
  const { nameLabel = `${person} Name: `, textLabel = 'Comment: ' } = layout;
  const { permit, checklist } = recorded;
  return [
    { label: nameLabel, value: permit[who] },
    ...ownRows,
    ...(step.questions ? [checklist] : []),
    { label: textLabel, value: step.text && permit[step.text] },
    { label: 'Signer Name: ', value: step.signer && permit[step.signer] },
    signature(`${person} Signature:`, step.signature && permit[step.signature]),
  ];
}

const signature = (label: string, picture: unknown): Labelled => ({ label, picture: String(picture ?? '') });

const time = (instant: string | null | undefined) => dateText(instant, 'dd-MM-yyyy hh:mm aa');

const duration = (from: string | null | undefined, to: string | null | undefined): Labelled => ({
  label: 'Duration of Activity: ',
  value: `${time(from)} to ${time(to)}`,
});

function createdCards({ permit, versions, editor }: Recorded): StageCard[] {
  const { initiators, custodians } = versions;
  const { initiator_general_comment, initiator_general_signer_name } = initiators.record;
  const cards = [
    {
      heading: 'Initiator Details',
      rows: [
        { label: 'Initiator Name : ', value: permit.initiator_name },
        { label: 'Organization : ', value: permit.org_name },
        { label: 'Plant : ', value: permit.plantName },
      ],
    },
    {
      heading: 'Permit Details By Initiator',
      rows: [
        ...detailsRows(permit, initiators, versions),
        { label: 'Signer Name : ', value: initiator_general_signer_name, apart: true },
        signature('Initiator Signature:', permit.initiator_general_sign),
        { label: 'Comment : ', value: initiator_general_comment },
      ],
    },
  ];
  if (!custodians) return cards;
  const heading = `Permit Details Updated By Custodian (${editor})`;
  return [...cards, { heading, rows: detailsRows(permit, custodians, versions) }];
}

/** Only where a name was given as the permit was raised. */
function initiatedBy({ permit, versions }: Recorded): Labelled[] {
  const { field_initiator_name } = versions.initiators.record;
  return [{ label: 'Initiated By : ', value: permit.field_initiator_name, when: field_initiator_name }];
}

function custodianRows({ permit, versions }: Recorded): Labelled[] {
  const { isGasTested, place } = typeOf(permit);
  const isConfined = place === 'CSE Location';
  const { cse_name, cse_no, location_id, others_cse_name } = permit;
  return [
    { label: 'Permit No: ', value: versions.number, when: versions.number },
    { label: 'Custodian Name: ', value: permit.custodian_name },
    { label: 'Issuer Name: ', value: permit.issuerName },
    { label: 'Gas Tester Name: ', value: permit.gas_tester_name, when: isGasTested },
    { label: 'Toolkit Trainer Name: ', value: permit.trainer_name },
    { label: 'Date Time: ', value: permit.assignedDate },
    { label: 'Campus : ', value: permit.campus_name },
    { label: `${place} : `, value: locationText(permit) },
    { label: 'CSE Name : ', value: location_id === 'others' ? others_cse_name : cse_name, when: isConfined },
    { label: 'CSE No : ', value: cse_no, when: isConfined },
    { label: 'Type of Work: ', value: permit.checklist_name },
    ...protectionRows(permit),
    { label: 'Signer Name : ', value: permit.custodian_signer_name, apart: true },
    signature('Custodian Signature:', permit.custodian_signature),
  ];
}

/** By their keys. The custodian's form has other names for them, and another order. */
const protectionLabels: Record<string, string> = {
  electric_gloves: 'Electric Gloves: ',
  face_shild: 'Face Shield: ',
  gum_boot: 'Gum Boot: ',
  hearing_protect: 'Hearing Protect: ',
  helmet: 'Helmet: ',
  o2_clips: 'O2 CLips: ',
  protective_goggles: 'Protective Goggles: ',
  respirator: 'Respirator: ',
  safety_glasses: 'Safety Glasses: ',
  safety_gloves: 'Safety Gloves: ',
  safety_harness: 'Safety Harness: ',
  safety_shoe: 'Safety Shoe: ',
  welder_apron: 'Welder Apron: ',
  others: 'Others: ',
};

function protectionRows(permit: Permit): Labelled[] {
  const { worn, others } = protectionOf(permit) ?? {};
  // What can't be read is no "No".
  const no = worn || !permit.individual_protection ? 'No' : '';
  return [
    { label: 'Individual Protection Required', bold: true, apart: true },
    ...Object.entries(protectionLabels).map(([key, label]) => ({
      label,
      value: worn?.[key] ? (key === 'others' ? others : 'Yes') : no,
    })),
  ];
}

function issuerRows({ permit }: Recorded): Labelled[] {
  const { hasRescuePlan } = typeOf(permit);
  return [
    { label: 'Date Time: ', value: time(permit.issuer_comment_date) },
    duration(permit.assignCreate, permit.issuer_response_date),
    ...(hasRescuePlan ? rescueRows(permit) : []),
    { label: 'HIRA No.: ', value: permit.hira_no, apart: hasRescuePlan },
  ];
}

function rescueRows(permit: Permit): Labelled[] {
  const isAttached = isOn(permit.is_rescue_required);
  const question = { label: 'Is Rescue Plan Attached? ', value: isAttached ? 'Yes' : 'No', apart: true };
  if (!isAttached) return [question];
  const contacts = storedList<string>(permit.rescue_contact_no);
  const documents = filesIn(permit.rescue_docs);
  return [
    question,
    {
      label: 'Responsibility:',
      bold: true,
      table: [
        ['Designation', 'Responsibility', 'Contact No.'],
        ...RESCUE_DUTIES.map(({ who, duty }, i) => [
          who,
          duty,
          contacts === undefined ? unreadable : contacts?.[i],
        ]),
      ],
    },
    {
      label: 'Previously uploaded Rescue Docs:',
      bold: true,
      files: documents,
      when: documents.length,
      apart: true,
    },
    { label: 'Prepared By Name: ', value: permit.prepared_by_name, apart: true },
    { label: 'Designation: ', value: permit.prepared_designations },
    signature('Signature:', permit.rescue_prepared_signature),
    { label: 'Reviewed By Name: ', value: permit.review_by_name, apart: true },
    { label: 'Designations: ', value: permit.review_designations },
    signature('Signature:', permit.rescue_review_signature),
  ];
}

function trainerRows({ permit }: Recorded): Labelled[] {
  return [
    { label: 'Toolkit Trainer Name: ', value: permit.trainer_name },
    { label: 'Comment: ', value: permit.trainer_comment },
    { label: 'Date: ', value: time(permit.trainer_date) },
    { label: 'Uploaded Documents:', files: filesIn(permit.trainer_doc), empty: '' },
  ];
}

function talkRows({ permit, checklist }: Recorded): Labelled[] {
  const { toolkit_checklist_comment, toolkit_signer_name } = permit;
  return [
    { label: 'Toolkit Trainer Name: ', value: permit.trainer_name },
    { label: 'Date: ', value: time(permit.trainer_date) },
    checklist,
    ...eachOf('Signer Name', 'Signer Name: ', toolkit_signer_name, 'signer_name'),
    ...eachOf('Comment', 'Checklist Comment: ', toolkit_checklist_comment, 'comment'),
    {
      label: 'Toolkit Trainer Signature:',
      files: filesIn(permit.toolkit_checklist_sign),
      empty: 'Signature Not Uploaded',
    },
  ];
}

/** What each attendee of a talk has left. Older talks have one text for all. */
function eachOf(name: string, label: string, stored: string | null | undefined, field: string): Labelled[] {
  const attendees = storedList<Record<string, unknown>>(stored);
  return [
    { label, value: attendees ? '' : stored },
    ...(attendees ?? []).map((attendee, i) => ({ label: `${name} ${i + 1}. `, value: attendee[field] })),
  ];
}

function cancelledRows({ permit }: Recorded): Labelled[] {
  return [
    { label: 'Cancelled by: ', value: permit.cancelled_by_name },
    { label: 'Reason: ', value: permit.cancel_description },
    { label: 'Date: ', value: time(permit.cancel_date) },
  ];
}
