import type { Type } from '@angular/core';
import { belongsToAnother, custodianOf } from '../../core/permit-owner';
import { API } from '../../core/wire/endpoints';
import {
  getStatusConstForType,
  hasPassed,
  isConfirmAcceptanceDue,
  isGasTestingRequired,
  isPermitClosable,
  isPermitClosed,
  isRestorationNext,
  isReviewNextStatus,
  isTalkReviewDue,
  isToolKitTrainingAllowedOrPending,
  isolatorActionShouldbeVisible,
  standsAt,
} from '../flow';
import { type Permit, type PermitKind, statusNumber, typeOf } from '../permit';
import { type PermitStep, STEPS, isCancelled } from '../steps';
import { DECLARATION } from '../talk-sections';
import { CustodianSheet } from './custodian-sheet';
import { IsolationSheet } from './isolation-sheet';
import { IssuerSheet } from './issuer-sheet';
import type { OpenPermit } from './open-permit';
import { type Entry, type Sheet, StageSheet } from './stage-sheet';
import { TalkReview } from './talk-review';
import { TalkSheet } from './talk-sheet';

type Row = Sheet & { view?: Type<unknown> };

type Texts = Readonly<Record<PermitKind, string>>;

const textOf = (texts: Texts) => (permit: Permit) => texts[typeOf(permit).kind];

const siteCleared = 'The Work is completed and working area cleared';
const completionTexts: Texts = {
  general: siteCleared,
  'hot work': 'The work is completed and working area cleared for residual risks',
  'confined space': siteCleared,
  electrical:
    'I declare that the work is completed, that all workers under my control have been withdrawn and warned that it is no longer safe to work on the apparatus named in this permit, that tools and temporary earthing connections have been removed, and that the site is restored to safe conditions.',
  'at height': siteCleared,
};

const siteAccepted = 'The site has been checked and working Area accepted';
const closingTexts: Texts = {
  general: siteAccepted,
  'hot work': 'The site work has been checked for safe condition and no risk found',
  'confined space': siteAccepted,
  electrical:
    'I accept that the work is completed/suspended, and the Site is restricted to a Safe condition and the equipment is ready for restart',
  'at height': siteAccepted,
};

const safeWithControls =
  'Work is safe to initiate with all identified controls placed as per hazards and risk identified';
const isolatedAndTested =
  'I have isolated all isolation points as per EFD & conducted test before touch for absence of hazardous energy.';
const verified = (work: string) =>
  `I have verified that all controls measures identified as per job safety analysis, associated permits are implemented, energies have been isolated and discharged (if applicable) and instructions have been provided to the team for the ${work} job. The work is safe to initiate.`;
const issuingTexts: Texts = {
  general: verified('above-mentioned'),
  'hot work': safeWithControls,
  'confined space': verified('above mentioned'),
  electrical: `${verified('above-mentioned')} ${isolatedAndTested}`,
  'at height': verified('above mentioned'),
};
/** It ends in a blank, and issuers send it too. */
const gasTestText = `${safeWithControls} `;

const checklistHeading = ({ checklist_name }: Permit) => `Checklist - ${checklist_name ?? ''}`;

/** The record of the steps that answer questions, with their text under the name that is theirs. */
const response =
  ({ questions, text: textName }: PermitStep) =>
  ({ eptwId, text, signer, latitude, longitude, place }: Entry) => ({
    eptwId,
    [textName!]: text,
    question_for: questions,
    value: '2',
    latitude,
    longitude,
    response_lat_long: place,
    signer_name: signer,
  });

const review =
  (form_type: string) =>
  ({ permit, eptwId, text, signer, latitude, longitude, place }: Entry) => ({
    initiator_name: permit.field_initiator_name,
    form_type,
    initiator_comment: text,
    eptwId,
    value: '2',
    status: getStatusConstForType(permit, 'review'),
    latitude,
    longitude,
    review_lat_long: place,
    signer_name: signer,
  });

/** The custodian who has assigned or edited a permit goes on with it; while nobody has, any may. */
function mayAssign(open: OpenPermit): boolean {
  const permit = open.permit();
  return custodianOf(permit) ? !belongsToAnother(permit, open.userId) : open.isCustodian();
}

const mayCancel = (open: OpenPermit) => open.takes('issuer') || mayAssign(open);

/** What the custodian's two sheets have in common. */
const custodian = {
  view: CustodianSheet,
  step: 'custodian',
  signer: 'Please enter Signer Name',
  // The record's answer tells under which identifier the drawing goes.
  sign: (to) => (image) => to.uploadEPTW_S_Image(image, ''),
  url: API.API_EPTW_ASSIGN_USER,
  record: ({ eptwId, signer, latitude, longitude, place }) => ({
    id: eptwId,
    custodian_lat_long: place,
    latitude,
    longitude,
    signer_name: signer,
  }),
} satisfies Partial<Row>;

/** What the issuer's two sheets have in common. */
const issuer = {
  view: IssuerSheet,
  step: 'issuer',
  heading: checklistHeading,
  questionsHeading: 'Issuer Checklist',
  changes: () => ({ issuer_comment_date: new Date().toISOString() }),
} satisfies Partial<Row>;

/**
 * What can be done to an open permit, in the order of its links. A sheet that asks more than the common things has a
 * component of its own, which takes its row as `sheet` and stands on `app-stage-sheet`.
 */
export const SHEETS: readonly Row[] = [
  {
    ...custodian,
    link: 'Assign To Issuer',
    heading: () => 'Add Permit Details',
    isDue: (permit) => Number.isNaN(statusNumber(permit)),
    may: mayAssign,
  },
  { ...custodian, link: 'Edit Details', isDue: (permit) => hasPassed(permit, 'custodian'), isEdit: true },
  {
    ...issuer,
    link: 'Issuer Action',
    isDue: (permit) => standsAt(permit, 'custodian'),
    text: {
      label: 'Description',
      missing: 'Please enter description',
      begins: textOf(issuingTexts),
      isAnew: (permit) => !typeOf(permit).hasRescuePlan,
    },
    signer: 'Please enter Signer Name',
    sign: (to) => to.uploadEPTW_S_Image_ISSUER,
    emptyPad: 'marked',
    url: API.API_SAVE_ISSUER_RESP,
    record: (entry) => ({
      ...response(STEPS.issuer)(entry),
      gas_tester_comment: gasTestText,
      value: 2,
    }),
    saved: 'Response saved successfully.',
  },
  {
    ...issuer,
    link: 'Edit Issuer Details',
    isDue: (permit) => hasPassed(permit, 'issuer') && !isPermitClosed(permit),
    isEdit: true,
    text: {
      label: 'Description',
      missing: 'Please enter description',
      begins: ({ issuer_comment }) => issuer_comment ?? '',
      isAnew: () => true,
    },
    url: API.API_EPTW_ISSUER_UPDATE,
    record: ({ permit, eptwId, text }) => ({
      eptwId,
      issuer_comment: text,
      issuer_comment_date: new Date().toISOString(),
      previous_comment: permit.issuer_comment ?? '',
    }),
    saved: 'Response updated successfully.',
  },
  {
    step: 'cancelling',
    link: 'Cancel Permit',
    isDue: (permit) => !isPermitClosed(permit) && !isCancelled(permit),
    may: mayCancel,
    text: { label: 'Reason for Cancellation', missing: 'Please enter Reason', begins: () => '' },
    url: API.API_CANCEL_EPTW,
    record: ({ eptwId, text, latitude, longitude, place }) => ({
      eptwId,
      cancel_description: text,
      latitude,
      longitude,
      cancelled_lat_long: place,
    }),
    changes: (_, { userName }) => ({ cancelled_by_name: userName }),
  },
  {
    step: 'acceptance',
    link: 'Confirm Acceptance',
    isDue: isConfirmAcceptanceDue,
    namesInitiator: true,
    text: {
      label: 'Comment',
      missing: 'Please enter comment',
      begins: () =>
        'I have understood & verified the control measures implemented and same has been explained to my team.',
    },
    signer: 'Please enter Signer Name',
    sign: (to) => (image, id, type, isOnline) =>
      to.uploadEPTW_S_Image_INITIATOR(image, id, type, isOnline, 'Confirm Acceptance'),
    emptyPad: 'told',
    url: API.API_REVIEW_EPTW,
    record: review('Confirm Acceptance'),
  },
  {
    step: 'talk',
    view: TalkSheet,
    link: 'TBT Talks',
    isDue: isToolKitTrainingAllowedOrPending,
    url: API.API_TBT_CHECKLIST_SAVE,
    saved: 'Response Saved Successfully',
  },
  {
    step: 'talkReview',
    view: TalkReview,
    link: 'Review TBT Talks',
    isDue: isTalkReviewDue,
    text: { label: 'Comment', begins: () => `${DECLARATION.english} ${DECLARATION.hindi}` },
    signer: 'Please enter signer name',
    sign:
      (to, { signer, text }) =>
      (image, id, _, isOnline) =>
        to.uploadEPTW_S_Image_INIT_TBT(image, id, isOnline, signer, text),
    emptyPad: 'refused',
    saved: 'Signature uploaded successfully',
  },
  {
    step: 'gasTest',
    link: 'Gas Tester Action',
    heading: checklistHeading,
    isDue: isGasTestingRequired,
    text: {
      label: 'Description',
      missing: 'Please enter description',
      begins: () => gasTestText,
      isAnew: () => true,
    },
    signer: 'Please enter Signer Name',
    sign: (to) => to.uploadEPTW_S_Image_GasTester,
    emptyPad: 'marked',
    isFresh: true,
    url: API.API_SAVE_ISSUER_RESP,
    record: response(STEPS.gasTest),
    saved: 'Response saved successfully.',
  },
  {
    step: 'isolation',
    view: IsolationSheet,
    link: 'Isolator Action',
    heading: checklistHeading,
    isDue: isolatorActionShouldbeVisible,
    questionsHeading: 'Isolator Checklist',
    text: {
      label: 'Description',
      missing: 'Please enter description',
      begins: () => isolatedAndTested,
    },
    signer: 'Please enter Signer Name',
    sign: (to) => to.uploadEPTW_S_Image_ISOLATOR,
    emptyPad: 'marked',
    url: API.API_SAVE_ISSUER_RESP,
    record: response(STEPS.isolation),
    saved: 'Response saved successfully.',
  },
  {
    step: 'restoration',
    link: 'Energy Restoration',
    heading: checklistHeading,
    isDue: isRestorationNext,
    text: {
      label: 'Comment',
      missing: 'Please enter comment',
      begins: () => 'I have removed all isolation mentioned in Permit. Safe to restore energy.',
    },
    signer: 'Please enter Signer Name',
    sign: (to) => to.uploadEPTW_S_Image_ENERGY_RESTO,
    emptyPad: 'marked',
    url: API.API_SAVE_ISSUER_RESP,
    record: response(STEPS.restoration),
    saved: 'Response saved successfully.',
  },
  {
    step: 'completion',
    link: 'Initiator Completion',
    isDue: isReviewNextStatus,
    namesInitiator: true,
    text: {
      label: 'Comment',
      missing: 'Please enter comment',
      begins: textOf(completionTexts),
      isAnew: () => true,
    },
    signer: 'Please enter Signer Name',
    sign: (to) => (image, id, type, isOnline) =>
      to.uploadEPTW_S_Image_INITIATOR(image, id, type, isOnline, 'Completion by Initiator'),
    emptyPad: 'marked',
    url: API.API_REVIEW_EPTW,
    record: review('Completion by Initiator'),
  },
  {
    step: 'closing',
    link: 'Close Permit',
    isDue: isPermitClosable,
    text: {
      label: 'Comment',
      missing: 'Please enter comment',
      begins: textOf(closingTexts),
      isAnew: () => true,
    },
    signer: 'Please enter Signer Name',
    sign: (to) => to.uploadEPTW_S_Image_CLOSURE,
    url: API.API_CLOSE_EPTW,
    record: ({ permit, eptwId, text, signer, latitude, longitude, place }) => ({
      closeDescription: text,
      eptwId,
      value: '2',
      status: getStatusConstForType(permit, 'close'),
      latitude,
      longitude,
      closure_lat_long: place,
      signer_name: signer,
    }),
  },
];

export const viewOf = ({ view }: Row): Type<unknown> => view ?? StageSheet;
