import assert from 'node:assert/strict';
import { test } from 'node:test';
import { where } from './testing';
import { select } from './where-data';

const rows = [
  { id: 1, plant: 11, status: 'open' },
  { id: 2, plant: 11, status: 'review' },
  { id: 3, plant: 12, status: 'In Progress' },
  { id: 4, plant: 11, status: 'in progress' },
];
const columns = {
  'incident_details.plant': (row: (typeof rows)[0]) => row.plant,
  'incident_details.status': (row: (typeof rows)[0]) => row.status,
};
const ids = (query: Record<string, unknown>) => select(rows, query, columns).data.map((row) => row.id);

test('clauses join what stands before them, groups stand for one clause', () => {
  const cases: [object[], number[]][] = [
    [[], [1, 2, 3, 4]],
    [[where('plant', '11', 'WHERE')], [1, 2, 4]],
    [
      [where('plant', 11), where('status', 'open', 'AND', '('), where('status', 'in progress', 'OR', ')')],
      [1, 4],
    ],
    [[where('status', 'open', 'AND', '('), where('status', 'review', 'OR', ')'), where('plant', 12)], []],
    [
      [where('plant', 12), where('status', 'open', 'OR', '('), where('plant', 11, 'AND', ')')],
      [1, 3],
    ],
  ];
  for (const [whereData, found] of cases) assert.deepEqual(ids({ whereData }), found);
});

test('columns are names on a list, values are values', () => {
  for (const field of ['id` = 1 OR `incident_details`.`id', 'constructor', 'password', null]) {
    assert.throws(() => ids({ whereData: [{ field, value: 1 }] }), /Unknown column/);
  }
  assert.deepEqual(ids({ whereData: [where('status', "open' OR '1'='1")] }), []);
});

test('page 0 gives all rows, later pages their part and an empty end', () => {
  assert.deepEqual(ids({ page: 0, limit: 2 }), [1, 2, 3, 4]);
  assert.deepEqual(ids({ page: 2, limit: 3 }), [4]);
  assert.deepEqual(ids({ page: 2, limit: 0 }), []);
  assert.equal(select(rows, { page: 1, limit: 3 }, columns).pages, 2);
});
