import { signal } from '@angular/core';

const isName = (text: string) => text.length >= 3;
/** It travels as a number, which would lose a 0 at its start. */
const isContact = (text: string) => /^[1-9]\d{9}$/.test(text);
const isCount = (text: string) => Number(text) >= 1;

const field = <Name extends string>(
  kind: 'text' | 'digits',
  name: Name,
  label: string,
  complaint: string,
  accepts: (text: string) => boolean,
) => ({ kind, name, label, complaint, accepts, value: signal('') });

/** Who does the work, and for whom. */
export const contractorFields = () => [
  field('text', 'owner_name', 'Process Owner Name', 'Process Owner name required', isName),
  field(
    'text',
    'contactor',
    'Department/Company (Contactor)',
    'Department/Company (Contactor) required',
    isName,
  ),
  field('digits', 'owner_mob', 'Owner Contact no', 'Please enter correct Owner Contact', isContact),
  field(
    'text',
    'contractor_name',
    'Site co-ordinator/ Contractor Name',
    'Site co-ordinator required',
    isName,
  ),
  field(
    'digits',
    'no_of_workers_expected',
    'No. of workers expected',
    'No. of workers expected required',
    isCount,
  ),
  field('digits', 'contractor_mob', 'Contractor Contact no', 'Contractor Contact no. required', isContact),
];
