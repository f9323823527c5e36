import type { Permit } from '../permit';
import { stageCards } from './stage-cards';
import { readVersions } from './versions';

/** A card's lines as they read. */
function linesOf(code: string, permit: Permit, initiators?: Permit, custodians?: Permit): string[][] {
  const versions = readVersions(permit, initiators, custodians);
  const checklist = { label: 'View Checklist' };
  return stageCards(code, { permit, versions, editor: 'Nikhil', checklist }).map(({ heading, rows }) => [
    heading,
    ...rows
      .filter((row) => !('when' in row) || row.when)
      .map(({ label, value, files }) => `${label}${value ?? files ?? ''}`),
  ]);
}

const atHeight = (response: object): Permit => ({
  permit_type: '5',
  permit_response: JSON.stringify(response),
});
const asha = [{ emp_name: 'Asha', emp_bp: '118/76' }];
const bala = [{ emp_name: 'Bala', emp_bp: '120/80' }];
const ashasRow = 'Asha - 118/76 mmHg';
const none = 'Staff BP details not added yet.';

describe('the versions of a permit', () => {
  it.each([
    ['none of their own', atHeight({ empBp: asha }), undefined, ashasRow],
    ['their own', atHeight({ empBp: bala }), atHeight({ empBp: asha }), ashasRow],
    ['one without anybody measured', atHeight({ empBp: asha }), atHeight({ craddle: true }), ashasRow],
    ['one without answers', atHeight({ empBp: asha }), {}, none],
  ])('the initiator left %s', (_, permit, initiators, row) => {
    expect(linesOf('1', permit, initiators)[1]).toContain(row);
  });

  it('what cannot be read is no "No"', () => {
    const broken = { permit_response: '{"craddle":' };
    expect(linesOf('1', atHeight({}), {})[1]).toContain('Craddle : No');
    expect(linesOf('1', atHeight({}), broken)[1]).toContain('Craddle : ');
    expect(linesOf('1', atHeight({}), broken)[1]).not.toContain(none);
    const people = linesOf('1', { ...broken, permit_type: 5 }, undefined, atHeight({}))[2];
    expect(people.filter((line) => line.endsWith('not added yet.'))).toEqual([]);
    expect(linesOf('2', {})[0]).toContain('Helmet: No');
    expect(linesOf('2', { individual_protection: '{"helmet":' })[0]).toContain('Helmet: ');
  });

  it("a custodian's version tells the custodian's words about the people who are at work now", () => {
    const workers = [{ workers_name: 'Ismail', workers_phone_number: '981' }];
    const permit = { ...atHeight({ empBp: asha, workers }), permit_docs: '[{"sl_no":1,"doc":["b.pdf"]}]' };
    const initiators = { ...permit, jsa_no: 'J-1', permit_docs: 'broken' };
    const custodians = { ...permit, ...atHeight({ craddle: true }), jsa_no: 'J-2', medical_files: 'a.pdf' };
    const [, raised, edited, ...more] = linesOf('1', permit, initiators, custodians);
    expect(more).toEqual([]);
    expect(raised).toContain('JSA No : J-1');
    expect(raised).toContain('ESIC/PF/Workmen compensation policy :');
    expect(edited).toEqual(
      expect.arrayContaining([
        'Permit Details Updated By Custodian (Nikhil)',
        'JSA No : J-2',
        'Craddle : Yes',
        'Scaffolding : No',
        '1. Name: Ismail',
        ashasRow,
        'ESIC/PF/Workmen compensation policy :b.pdf',
      ]),
    );
    expect(edited.join()).not.toContain('Medical Records');
  });
});

describe('the cards of the stages', () => {
  it.each([
    ['Leela Bhat', ['Signer Name: Leela Bhat']],
    [
      '[{"signer_name":"Leela"},{"signer_name":"Omar"}]',
      ['Signer Name: ', 'Signer Name 1. Leela', 'Signer Name 2. Omar'],
    ],
    ['42', ['Signer Name: 42']],
    [null, ['Signer Name: ']],
  ])('who has signed for a talk: %s', (toolkit_signer_name, lines) => {
    const [card] = linesOf('10', { toolkit_signer_name });
    expect(card.filter((line) => line.startsWith('Signer'))).toEqual(lines);
  });

  it('no stage, no card', () => expect(linesOf('9', {})).toEqual([]));
});
