import { describe, expect, it } from 'vitest';
import { DOCUMENTS, documentFields, documentsOf, isRequired, sectionsOf } from './documents';
import { PERMIT_TYPES } from './permit';

describe('the documents of a permit', () => {
  it('asks each type for its own', () => {
    const required = PERMIT_TYPES.map((type) => {
      const sections = sectionsOf(type);
      return [sections.length, sections.filter((section) => isRequired(section, type)).length];
    });
    expect(required).toEqual([
      [3, 0],
      [3, 3],
      [10, 5],
      [3, 3],
      [10, 5],
    ]);
  });

  const [medical] = DOCUMENTS;
  const esic = DOCUMENTS[3];

  it.each([
    [medical, { medical_files: 'a.pdf,null,,b.png' }, ['a.pdf', 'b.png']],
    [medical, { medical_files: '' }, []],
    [medical, {}, []],
    [esic, { permit_docs: '[{"sl_no":10,"doc":["x"]},{"sl_no":1,"doc":["a",null,"null"]}]' }, ['a']],
    [esic, { permit_docs: '[{"sl_no":"1","doc":null}]' }, []],
    [esic, { permit_docs: 'broken' }, []],
  ])('finds those that are there: %#', (section, version, files) => {
    expect(documentsOf(version, section)).toEqual(files);
  });

  it('keeps what a version does not mention, and leaves out what it has taken out', () => {
    const edited = { medical_files: '', certificate_files: null };
    const raised = { medical_files: 'a.pdf', certificate_files: 'b.pdf' };
    expect(documentFields(edited, undefined, raised)).toMatchObject({
      medical_files: '',
      certificate_files: 'b.pdf',
    });
  });
});
