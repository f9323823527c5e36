/*
 * Checks what holds for the server as a whole: its encryption, sign-in and sessions, refusals,
 * uploads and the separation of organisations. Most tests share one app and its data folder and
 * use different people where they change something lasting; the restart test has a folder of its
 * own. ask sends a single operation, while signedIn gives a function that sends them in one
 * person's session.
 */
import assert from 'node:assert/strict';
import { execFileSync, spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { gunzipSync } from 'node:zlib';
import { settings } from '../src/app/core/settings';
import { createApp } from './app';
import { encrypt } from './cipher';
import { ask, signedIn, temporaryFolder, upload } from './testing';

/**
 * Kept by name because some tests read the data file in it.
 */
const dataDir = temporaryFolder();
const app = await createApp({ dataDir });
after(() => app.close());

/**
 * Encrypts its input with the app's passphrase, or decrypts it if '-d' is added. -A keeps the
 * base64 on one line, and what openssl prints as warnings is ignored.
 */
const openssl = (input: string, ...more: string[]) =>
  execFileSync(
    'openssl',
    ['enc', '-aes-256-cbc', '-md', 'md5', '-base64', '-A', '-pass', `pass:${settings.SECRET_KEY}`, ...more],
    { input, encoding: 'utf8', stdio: ['pipe', 'pipe', 'ignore'] },
  );

// An independent program on the other side shows that the format is the common one; the server's
// own cipher would agree with itself even if both directions were wrong.
test('openssl can speak with the server', async (context) => {
  if (spawnSync('openssl', ['version']).error) return context.skip('openssl is not installed');
  const answer = await app.inject({
    method: 'POST',
    url: '/users/login',
    payload: { data: openssl('{"username":"user@aster.example","password":"orvane"}') },
  });
  const { success, data } = JSON.parse(openssl(answer.json().res, '-d'));
  assert.deepEqual([success, data.type, data.userId], [1, 1, 101]);
});

test('refusals of the sign-in are plain and say no more than the screen knows', async () => {
  // An unknown user, a password in the wrong case and a missing password. The last two get the
  // same message.
  const cases = [
    ['nobody@aster.example', 'orvane', 'Oops! This user is not available'],
    ['user@aster.example', 'Orvane', 'Invalid Credentials'],
    ['user@aster.example', undefined, 'Invalid Credentials'],
  ];
  for (const [username, password, message] of cases) {
    assert.deepEqual(await ask(app, 'users/login', { username, password }), { status: 401, message });
  }
});

test('a session lasts over a restart and ends with its sign-out', async () => {
  const folder = temporaryFolder();
  const first = await createApp({ dataDir: folder });
  // This username is a phone number; the session it opens is the plant administrator's.
  const { data } = await ask(first, 'users/login', { username: '9000000305', password: 'orvane' });
  await first.close();

  const second = await createApp({ dataDir: folder });
  // The second app knows the token only from the folder that the first one left behind.
  const me = await ask(second, 'emp/user-details', { user_id: {} }, data.token);
  assert.equal(me.data[0].emp_email, 'plantadmin@cedar.example');
  await second.inject({ url: '/emp/logout', headers: { 'x-access-token': data.token } });
  // Signing out makes the same token useless at once.
  assert.equal((await ask(second, 'emp/user-details', {}, data.token)).status, 401);
  await second.close();
});

test('neither passwords nor tokens stand in the data file', async () => {
  const { data } = await ask(app, 'users/login', { username: 'user@aster.example', password: 'orvane' });
  const stored = readFileSync(join(dataDir, 'data.json'), 'utf8');
  // The quotes restrict the search to the password as a whole value.
  assert.ok(!stored.includes(data.token) && !stored.includes('"orvane"'));
});

test('a malformed body is refused and changes nothing', async () => {
  const stored = readFileSync(join(dataDir, 'data.json'), 'utf8');
  // From broken JSON, through wrong shapes, to a body that is encrypted correctly but holds a text
  // where a record is needed.
  const bodies = [
    '{',
    'null',
    '[]',
    '{}',
    '{"data":7}',
    '{"data":"U2FsdGVkX18="}',
    `{"data":"${encrypt('"text"')}"}`,
  ];
  for (const payload of bodies) {
    const answer = await app.inject({
      method: 'POST',
      url: '/users/login',
      headers: { 'content-type': 'application/json' },
      payload,
    });
    // The body is given as the message, so a failure shows which one got through.
    assert.equal(answer.statusCode, 400, payload);
    assert.ok(answer.json().message);
  }
  // Compares the whole file, so that any trace of a refused body would show.
  assert.equal(readFileSync(join(dataDir, 'data.json'), 'utf8'), stored);
});

test('records are limited in size, files are not', async () => {
  const me = await signedIn(app, 'user@cedar.example');
  // 2 ** 20 is 1,048,576 characters, too many for a record; the same text is then accepted as a
  // file.
  const large = 'a'.repeat(2 ** 20);
  assert.equal((await me('incidentReport/others/structure/save', { other_structure: large })).status, 413);
  const { link } = await upload(app, 'users/profile-image', { id: '302' }, ['a.png'], large);
  assert.equal((await app.inject({ url: new URL(link).pathname })).body, large);
});

test('the name and the password can be changed, the password only by who knows the old one', async () => {
  const me = await signedIn(app, 'safety@birch.example');
  await me('emp/profile/save', { name: 'Farah Ali Khan' });
  assert.equal((await me('emp/user-details')).data[0].emp_name, 'Farah Ali Khan');

  const change = (oldPassword: string) =>
    me('emp/profile/password', { oldPassword, newPassword: 'n3w', confirmNewPassword: 'n3w' });
  // Signed in before the change: the same person on a second phone, and a colleague whose session
  // must not be touched.
  const [otherPhone, colleague] = [
    await signedIn(app, 'safety@birch.example'),
    await signedIn(app, 'user@birch.example'),
  ];
  // A wrong old password changes nothing, so the other phone is still signed in afterwards.
  assert.equal((await change('wrong')).success, 0);
  assert.equal((await otherPhone('emp/user-details')).success, 1);
  assert.equal((await change('orvane')).success, 1);
  // The change ends the person's other sessions but not the one that asked for it.
  assert.equal((await otherPhone('emp/user-details')).status, 401);
  for (const still of [me, colleague]) assert.equal((await still('emp/user-details')).success, 1);
  await signedIn(app, 'safety@birch.example', 'n3w');
});

test('a profile picture gets a whole address under which it is served, and neither runs nor asks', async () => {
  const me = await signedIn(app, 'user@cedar.example');
  // Without a picture the address is null, not an empty text.
  assert.equal((await me('emp/profile', { emp_id: '301' })).emp_profilepic[0].emp_profilepic, null);

  // The comma matters because lists of addresses are joined by commas: a stored name that kept it
  // would be split in two.
  await upload(app, 'users/profile-image', { id: '301', file_type: '1' }, ['a,b~c.html']);
  const address = new URL((await me('emp/profile', { emp_id: '301' })).emp_profilepic[0].emp_profilepic);
  assert.match(address.pathname, /^\/uploads\/[^,~]+\.html$/);
  const picture = await app.inject({ url: address.pathname });
  assert.equal(picture.body, 'a,b~c.html');
  // Even an uploaded page may be opened, but the browser then runs no script in it and sends no
  // form.
  assert.equal(picture.headers['content-security-policy'], "script-src 'none'; form-action 'none'");

  // A picture for an employee who doesn't exist is refused.
  const ofNobody = await upload(app, 'users/profile-image', { id: '999', file_type: '1' }, ['a.png']);
  assert.equal(ofNobody.message, 'This record does not exist.');
});

test('texts go out compressed to who can read that, whole to others', async () => {
  const get = (encoding: string) =>
    app.inject({ url: '/uploads/report.svg', headers: { 'accept-encoding': encoding } });
  // The first client accepts gzip and br, the second wants the text as it is.
  const [small, whole] = [await get('gzip, br'), await get('identity')];
  assert.equal(whole.headers['content-encoding'], undefined);
  // Unpacking fails unless gzip was chosen, and the result must equal the uncompressed answer byte
  // for byte.
  assert.deepEqual(gunzipSync(small.rawPayload), whole.rawPayload);
});

test('nobody sees people of another organisation', async () => {
  const me = await signedIn(app, 'orgadmin@aster.example');
  const everybody = await me('emp/list', { page: 0 });
  // A Set reduces the rows to the organisations found in them, which must be the caller's alone.
  assert.deepEqual(
    new Set(everybody.data.map((row: { organization_ref_id: number }) => row.organization_ref_id)),
    new Set([1]),
  );
  // Asking for a stranger by number is refused too, not just left out of the list.
  assert.equal((await me('emp/user-details', { user_id: 201 })).success, 0);
});

test('an operation that nobody built says so', async () => {
  const me = await signedIn(app, 'user@aster.example');
  // The answer names the operation, so that whoever calls it sees what is missing.
  assert.match((await me('emp/listbyPlantId')).message, /"emp\/listbyPlantId"/);
});
