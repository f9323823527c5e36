import { describe, expect, it } from 'vitest';
import { editRole } from './edit-role';

const fresh = {
  id: 61,
  initiator_id: 301,
  status: null,
  custodian_id: null,
  custodian_update_initiator: null,
};
const approved = { ...fresh, status: 1, custodian_id: 305 };

describe('who may edit a permit', () => {
  it.each([
    ['its initiator, while it is new', fresh, '301', false, 'initiator'],
    ['nobody else who raises permits', fresh, '302', false, undefined],
    ['any custodian, while it is new', fresh, '305', true, 'custodian'],
    ['only the first custodian', { ...fresh, custodian_update_initiator: 305 }, '307', true, undefined],
    ['the first one again', { ...fresh, custodian_update_initiator: '305' }, '305', true, 'custodian'],
    ['still its initiator', { ...fresh, custodian_update_initiator: 305 }, '301', false, 'initiator'],
    ['not its initiator once it is approved', approved, '301', false, undefined],
    ['its custodian, also a closed one', { ...approved, status: 4 }, '305', true, 'custodian'],
    ['no other custodian then', approved, '307', true, undefined],
    ['nobody once it is cancelled', { ...approved, status: 0 }, '305', true, undefined],
    ['nobody before it is sent', { ...fresh, id: undefined }, '301', false, undefined],
  ])('%s', (_, permit, userId, isCustodian, role) => {
    expect(editRole(permit, userId, isCustodian)).toBe(role);
  });
});
