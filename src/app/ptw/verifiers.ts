/**
 * Who verifies a permit. The key holds the employee, and with "_valid" behind it whether the permit has one. Some
 * names differ between what is sent and what is read.
 */
export const VERIFIERS = [
  {
    key: 'co_signer_1',
    valid: 'co_signer_1_valid',
    title: 'Co-Signer 1',
    label: 'Co-signer 1 Name : ',
    hint: 'Co Signer 1 comment',
    name: 'coSigner_1_officer_name',
    approve: 'co_signer_1_approve',
    approved: 'co_signer_1_approve',
    comment: 'co_signer_1_comment',
    signature: 'co1_sign_img',
    tag: 'coSignerOne',
  },
  {
    key: 'co_signer_2',
    valid: 'co_signer_2_valid',
    title: 'Co-Signer 2',
    label: 'Co-signer 2 Name : ',
    hint: 'Co Signer 2 comment',
    name: 'coSigner_2_officer_name',
    approve: 'co_signer_2_approve',
    approved: 'co_signer2_approve',
    comment: 'co_signer2_comment',
    signature: 'co2_sign_img',
    tag: 'coSignerTwo',
  },
  {
    key: 'safety_officer',
    valid: 'safety_officer_valid',
    title: 'Safety Officer',
    label: 'Safety Officer Name : ',
    hint: 'Safety officer comment',
    name: 'safety_officer_name',
    approve: 'safety_officer_approve',
    approved: 'safety_officer_approve',
    comment: 'safety_officer_comment',
    signature: 'so_sign_img',
    tag: 'safety',
  },
] as const;

export type Verifier = (typeof VERIFIERS)[number];
