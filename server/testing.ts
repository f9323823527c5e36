import type { FastifyInstance } from 'fastify';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Endpoint } from '../src/app/core/wire/endpoints';
import { clause } from '../src/app/core/wire/list-query';
import type { Fields } from './call';
import { decrypt, encrypt } from './cipher';

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- tests read whatever an answer holds
type Answer = any;

export const temporaryFolder = (): string => mkdtempSync(join(tmpdir(), 'orvane-'));

/** A condition on a column of observations, as the app writes it. */
export const where = (column: string, value: unknown, type?: string, nested?: string) =>
  clause('incident_details', column, value, type, nested);

/** Signs a sample person in and gives their way of asking the server. */
export async function signedIn(app: FastifyInstance, username: string, password = 'orvane') {
  const { token } = (await ask(app, 'users/login', { username, password })).data;
  return (path: Endpoint, record: Fields = {}): Promise<Answer> => ask(app, path, record, token);
}

export async function ask(app: FastifyInstance, path: Endpoint, record: Fields, token = ''): Promise<Answer> {
  const answer = await app.inject({
    method: 'POST',
    url: `/${path}`,
    headers: { 'x-access-token': token },
    payload: { data: encrypt(JSON.stringify(record)) },
  });
  const body = answer.json();
  return body.res ? JSON.parse(decrypt(body.res)) : { status: answer.statusCode, ...body };
}

/** Posts a form whose texts are cipher text and whose files hold their own names, or `content`. */
export async function upload(
  app: FastifyInstance,
  path: Endpoint,
  texts: Fields,
  files: string[],
  content?: string,
): Promise<Answer> {
  const form = new FormData();
  for (const [name, value] of Object.entries(texts)) form.append(name, encrypt(JSON.stringify(value)));
  for (const name of files) form.append('image', new Blob([content ?? name], { type: 'image/jpeg' }), name);
  const request = new Request('http://localhost', { method: 'POST', body: form });
  const answer = await app.inject({
    method: 'POST',
    url: `/${path}`,
    headers: { 'content-type': request.headers.get('content-type')! },
    payload: Buffer.from(await request.arrayBuffer()),
  });
  return answer.json();
}
