import { isolatorsLockOut, issuersLockOut } from './lock-out';

it('reads what the issuer said, and passes over what can not be read', () => {
  const { descriptions, equipment } = issuersLockOut([
    { type: 'desc', eptw_question_ref_id: '3', selected_options: 'Yes' },
    { type: 'desc', eptw_question_ref_id: 7, selected_options: 'Yes' },
    { type: 'loto', eptw_question_ref_id: 1, selected_options: 'Yes' },
    { type: 'protection', individual_protection_response: '{"helmet":1,"gloves":"1","hearing":0}' },
  ]);
  expect(descriptions.map(({ answer }) => answer())).toEqual(['', '', 'Yes', '']);
  expect(Object.entries(equipment()).filter(([, is]) => is)).toEqual([
    ['helmet', true],
    ['gloves', true],
  ]);
  const broken = issuersLockOut([{ type: 'protection', individual_protection_response: '{' }]);
  expect([broken.isEquipmentKnown, issuersLockOut().isEquipmentKnown]).toEqual([false, true]);
});

it('reads what the isolator did, with remarks of several lines', () => {
  const { sequence, devices } = isolatorsLockOut([
    { type: 'loto', eptw_question_ref_id: 12, selected_options: 'No', remarks: 'Meter away' },
    {
      type: 'protection',
      control_device: '[{"control_device":"Steam\nline","feeder_no":"4","loto_no":"L1"}]',
    },
  ]);
  expect(sequence).toHaveLength(12);
  expect([sequence[11].answer(), sequence[11].remark(), sequence[0].answer()]).toEqual([
    'No',
    'Meter away',
    '',
  ]);
  expect(devices).toEqual([{ control_device: 'Steam\nline', feeder_no: '4', loto_no: 'L1' }]);
  const devicesIn = (control_device: string) =>
    isolatorsLockOut([{ type: 'protection', control_device }]).devices;
  expect([devicesIn(''), devicesIn('[{"control_dev')]).toEqual([[], undefined]);
});
