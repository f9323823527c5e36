import type { Tick } from '../../ui/fields/tick-list';

const signature = (strokes: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="80" fill="none" stroke="#1b2a4e" stroke-width="3"><path d="${strokes}"/></svg>`,
  )}`;

/** A permit that doesn't exist, for the page that lays out how one is signed off. */
export const SAMPLE = {
  permitID: 'PTW20417',
  initiatorName: 'harish',
  agencyName: 'brightco',
  ptwLocation: 'jettyeast',
  workDescription: 'PUMP 4411',
  eqipIDDetails: 'winchtwo',
  issuerName: 'meenakshi',
  custodianName: 'prakash',
  otherSafetyMeasures: 'dustmask2',
  initiatorSignatureImg: signature('M20 60C40 0 60 0 60 40s40 30 60-10 30 40 100-10'),
  custodianSignatureImg: signature('M20 30c60-30 50 60 80 20s40 30 50 0 20 10 70 0'),
  issuerSignatureImg: signature('M30 20v40c30 10 30-50 60-30s10 40 40 20 40-30 90-10'),
};

/** What is filled in, and under which name it is read. */
export const WORK_TYPES: readonly (Tick & { row: string })[] = [
  { key: 'hot_works', label: 'Hot Works', row: 'Hot Work : ' },
  { key: 'work_at_heights', label: 'Work at height', row: 'Work At Height: ' },
  { key: 'confined_space', label: 'Confined Space', row: 'Confined Space : ' },
  { key: 'excavation', label: 'Excavation', row: 'Excavation : ' },
  { key: 'ele_work', label: 'Electrical Work', row: 'Electrical Work : ' },
  { key: 'others', label: 'Others', row: 'Others : ' },
];

/** Kinds of work that have questions of their own */
export const DETAILS = {
  hot_works: 'Hot Work Permit Details',
  confined_space: 'Confined Space Permit Details',
  work_at_heights: 'Work At Height Permit Details',
};

interface Question {
  question: string;
  options: readonly string[];
  selectedOption: string;
}

export const INITIATORS_QUESTIONS: readonly Question[] = [
  {
    question: 'Source of Ignition',
    options: ['Arc Welding', 'Gas Cutting', 'Gas Welding', 'Others'],
    selectedOption: 'Gas Cutting',
  },
  {
    question: 'Work Equipment',
    options: ['Welding Rectifier', 'DA Cylnder', 'Cutting/Grinding Tool', 'Others'],
    selectedOption: 'Others',
  },
];

export const ISSUERS_QUESTIONS: readonly Question[] = [
  { question: 'Fire Watch Placed', options: ['Yes', 'NA'], selectedOption: 'NA' },
  { question: 'Fire Blanket Required', options: ['Yes', 'No'], selectedOption: 'Yes' },
];
