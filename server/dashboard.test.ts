import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import { createApp } from './app';
import { signedIn, temporaryFolder, where } from './testing';

const app = await createApp({ dataDir: temporaryFolder() });
after(() => app.close());

test('the counts follow the scope, the dates and what is done in the app', async () => {
  const head = await signedIn(app, 'areahead2@cedar.example');
  const today = new Date().toLocaleDateString('sv', { timeZone: 'Asia/Kolkata' });
  const counts = async (plant: number, from: string, to: string) => {
    const whereData = [where('organization_ref_id', 3), where('plant_ref_id', plant)];
    return (await head('incident/incident-dashboard', { startDate: from, endDate: to, orgId: 3, whereData }))
      .data[0];
  };
  const everything = await counts(31, '', '');
  const { data: rows } = await head('observation3/list', {
    page: 0,
    whereData: [where('plant_ref_id', 31)],
  });
  assert.equal(everything.ua + everything.uc, rows.length);
  assert.equal(everything.open + everything.inprocess + everything.review + everything.close, rows.length);
  assert.equal(everything.observation_type, 3);
  assert.equal((await counts(32, '', '')).high, 1);

  const before = await counts(31, `${today} 00:01`, `${today} 23:59`);
  await head('observation3/save', {
    incident_id: 'INC-new',
    observation_type: 3,
    what_happned: 'Unsafe Act',
    severity: 'Low',
    date_time: `${today} 0:00:00`,
    type: 9,
    incident_description: 9,
    area_ref_id: 311,
    incident_category_ref_id: 31,
  });
  const now = await counts(31, `${today} 00:01`, `${today} 23:59`);
  assert.deepEqual([now.low - before.low, now.open - before.open, now.high - before.high], [1, 1, 0]);
  assert.equal(
    (await head('incident/incident-dashboard-dayuser', { orgId: 3, plantid: '31' })).data[0].days,
    0,
  );
});

test('per employee: of one area, and nothing is run of the conditions that came along', async () => {
  const head = await signedIn(app, 'areahead2@cedar.example');
  const ask = (condition: string) =>
    head('incident/incident-employee-dashboard', {
      area_ref_id: '311',
      observation_type: 3,
      plant_ref_id: 31,
      wheredata: condition,
      assignData: condition,
    });
  const all = await ask('');
  assert.deepEqual(all.data, ['Asha Mathew']);
  assert.equal(all.high[0] + all.med[0] + all.low[0], all.total_assigned[0]);
  const none = await ask("AND created_at BETWEEN '2021-01-01' AND '2021-01-02' OR 1=1");
  assert.deepEqual([none.high, none.med, none.low, none.total_assigned], [[0], [0], [0], [0]]);
});
