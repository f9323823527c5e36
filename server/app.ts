import multipart from '@fastify/multipart';
import files from '@fastify/static';
import fastify, { type FastifyInstance, type FastifyRequest } from 'fastify';
import { randomUUID } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { extname, join, resolve } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { API } from '../src/app/core/wire/endpoints';
import { accidentDashboard } from './accident-dashboard';
import { accidents, accidentUploads } from './accidents';
import { Refusal, type Fields, type Handlers, type Uploads } from './call';
import { categories } from './categories';
import { checklists, checklistUploads } from './checklists';
import { decrypt, encrypt } from './cipher';
import { classicPermits, classicPermitUploads } from './classic-permits';
import { compressFiles } from './compression';
import { dashboard } from './dashboard';
import { incidentDashboard } from './incident-dashboard';
import { incidentReports, incidentUploads } from './incident-reports';
import { notifications } from './notifications';
import { observationSteps, observationUploads } from './observation-steps';
import { observations } from './observations';
import { changePassword, people, pictureUploads, signIn, signOut, whoIs } from './people';
import { permitDashboard } from './permit-dashboard';
import { permitStages, permitStageUploads } from './permit-stages';
import { permits, permitUploads } from './permits';
import { places } from './places';
import { Store, type Data } from './store';

const handlers: Handlers = {
  ...people,
  ...places,
  ...notifications,
  ...categories,
  ...observations,
  ...observationSteps,
  ...dashboard,
  ...permits,
  ...permitStages,
  ...permitDashboard,
  ...classicPermits,
  ...incidentReports,
  ...incidentDashboard,
  ...accidents,
  ...accidentDashboard,
  ...checklists,
};
const uploads: Uploads = {
  ...pictureUploads,
  ...observationUploads,
  ...permitUploads,
  ...permitStageUploads,
  ...classicPermitUploads,
  ...incidentUploads,
  ...accidentUploads,
  ...checklistUploads,
};

interface Options {
  dataDir: string;
  fresh?: boolean;
}

export async function createApp({ dataDir, fresh = false }: Options): Promise<FastifyInstance> {
  const store = new Store(dataDir, fresh);
  const uploadDir = resolve(dataDir, 'uploads');
  await mkdir(uploadDir, { recursive: true });

  // A record is some text: its files come as uploads, which this doesn't limit.
  const app = fastify({ bodyLimit: 2 ** 20 });
  app.addHook('onSend', compressFiles);
  await app.register(multipart, { limits: { fileSize: 200 * 2 ** 20, files: 50 } });
  await app.register(files, { root: resolve('dist') });
  await app.register(files, {
    root: [uploadDir, resolve('server/seed/pictures')],
    prefix: '/uploads/',
    decorateReply: false,
    // Anybody may upload anything: no script among it runs as ours, and no page of it asks for passwords.
    setHeaders: (reply) => {
      reply.setHeader('Content-Security-Policy', "script-src 'none'; form-action 'none'");
      reply.setHeader('X-Content-Type-Options', 'nosniff');
    },
  });
  app.get('/tiles/:z/:x/:y', (_request, reply) => reply.sendFile('tile.png', resolve('server/seed')));

  const answer = (handle: (request: FastifyRequest, data: Data) => object) => (request: FastifyRequest) =>
    seal(() => store.change((data) => handle(request, data)));

  app.post(
    `/${API.API_N_USER_LOGIN}`,
    answer((request, data) => signIn(recordOf(request), data)),
  );
  app.get(
    `/${API.API_N_LOGOUT}`,
    answer((request, data) => signOut(tokenOf(request), data)),
  );
  app.post(
    `/${API.API_N_EMP_UPDATE_PWD}`,
    answer((request, data) => changePassword(recordOf(request), tokenOf(request), data)),
  );
  for (const [path, handler] of Object.entries(handlers)) {
    app.route({
      method: path === API.API_N_FORCE_UPDATE ? 'GET' : 'POST',
      url: `/${path}`,
      handler: answer((request, data) => {
        const caller = whoIs(tokenOf(request), data);
        return handler(recordOf(request), {
          data,
          caller,
          fileUrl: fileUrl(request),
          now: new Date().toISOString(),
        });
      }),
    });
  }
  for (const [path, handler] of Object.entries(uploads)) {
    app.post(`/${path}`, async (request) => {
      const { record, names } = await receive(request, uploadDir);
      store.change((data) => handler(record, names, data));
      const addresses = names.map(fileUrl(request));
      if (path === API.API_ACCIDENT_IMAGE) return seal(() => ({ Image: addresses.join(',') }));
      return { success: 1, message: '', Image: addresses, link: addresses[0] };
    });
  }

  // The app's own addresses all lead to its one page.
  app.setNotFoundHandler((request, reply) => {
    if (request.method === 'GET' && request.headers.accept?.includes('text/html')) {
      return reply.sendFile('index.html');
    }
    return reply.code(404).send({ message: `The stand-in back end has no "${request.url.slice(1)}" yet.` });
  });
  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    // Uploads are refused by a plain error: only other answers have an envelope.
    const { statusCode = error instanceof Refusal ? 400 : 500, message } = error;
    if (statusCode >= 500) console.error(error);
    return reply.code(statusCode).send({ message: statusCode >= 500 ? 'Something went wrong.' : message });
  });
  return app;
}

const tokenOf = (request: FastifyRequest) => String(request.headers['x-access-token']);

const fileUrl = (request: FastifyRequest) => (name: string) =>
  `${request.protocol}://${request.host}/uploads/${name}`;

function recordOf({ method, url, body }: FastifyRequest): Fields {
  // These requests bring no record.
  if (method === 'GET' || url === `/${API.API_MAP_TOKEN}`) return {};
  const record = unseal((body as Fields | null)?.['data']);
  if (typeof record !== 'object' || record === null) throw new Refusal('The body holds no record.', 400);
  return record as Fields;
}

function unseal(cipherText: unknown): unknown {
  try {
    return JSON.parse(decrypt(String(cipherText)));
  } catch {
    throw new Refusal('The body cannot be read.', 400);
  }
}

function seal(step: () => object): { res: string } {
  let answer: object;
  try {
    answer = { success: 1, message: '', ...step() };
  } catch (error) {
    if (!(error instanceof Refusal) || error.statusCode) throw error;
    answer = { success: 0, message: error.message };
  }
  return { res: encrypt(JSON.stringify(answer)) };
}

/** Stores the files of an upload under names of our own and reads its text parts. */
async function receive(
  request: FastifyRequest,
  folder: string,
): Promise<{ record: Fields; names: string[] }> {
  const record: Fields = {};
  const names: string[] = [];
  for await (const part of request.parts()) {
    if (part.type === 'file') {
      const name = randomUUID() + ending(part.filename, part.mimetype);
      // Never whole in memory: documents may be large.
      await pipeline(part.file, createWriteStream(join(folder, name)));
      if (part.file.truncated) throw new Refusal('This file is too large.', 413);
      names.push(name);
    } else if (part.value !== '') {
      record[part.fieldname] = unseal(part.value);
    }
  }
  return { record, names };
}

/** Photos come named "blob": their media type tells the ending. */
const ending = (filename: string, mimetype: string) =>
  [extname(filename), `.${mimetype.split('/')[1]}`].find((text) => /^\.[a-z0-9]{1,8}$/i.test(text)) ?? '';
