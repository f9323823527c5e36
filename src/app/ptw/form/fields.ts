import { rule, tenDigitNumber, typed } from '../../ui/fields/form-fields';

const aName = rule((text) => text.length >= 3);
const aCount = rule((text) => Number(text) >= 1);

/** Who does the work, and for whom. The rules see each text as it is typed: three blanks will do for a name. */
export const contractorFields = () => [
  typed('text', 'owner_name', {
    label: 'Process Owner Name',
    wrong: aName('Process Owner name required'),
  }),
  typed('text', 'contactor', {
    label: 'Department/Company (Contactor)',
    wrong: aName('Department/Company (Contactor) required'),
  }),
  typed('digits', 'owner_mob', {
    label: 'Owner Contact no',
    wrong: tenDigitNumber('Please enter correct Owner Contact'),
  }),
  typed('text', 'contractor_name', {
    label: 'Site co-ordinator/ Contractor Name',
    wrong: aName('Site co-ordinator required'),
  }),
  typed('digits', 'no_of_workers_expected', {
    label: 'No. of workers expected',
    wrong: aCount('No. of workers expected required'),
  }),
  typed('digits', 'contractor_mob', {
    label: 'Contractor Contact no',
    wrong: tenDigitNumber('Contractor Contact no. required'),
  }),
];
