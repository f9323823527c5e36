import { settings } from '../settings';
import { within } from '../within';
import { TransportError } from './answer';
import { decrypt, encrypt } from './cipher';

/** How long the app waits for what comes over the network, in ms. */
export const patience = {
  asking: 150_000,
  /** Somebody stands before the form. */
  saving: 30_000,
  /** A save that the device has kept and sends on by itself: its form can close without an answer. */
  keptSave: 15_000,
  /** What has to be known, or to have gone, before somebody can go on */
  needed: 15_000,
  /** What others have done meanwhile. Without an answer a save goes, and the server decides. */
  meanwhile: 5000,
  picture: 30_000,
  uploading: (bytes: number) => 150_000 + Math.ceil(bytes / 10),
};

/** One exchange with the server, given up in time. */
export async function exchange(path: string, request: RequestInit): Promise<unknown> {
  const signal = AbortSignal.timeout(patience.asking);
  const response = await fetch(settings.NODE_URL + path, { method: 'POST', signal, ...request });
  if (response.ok) return response.json();
  throw new TransportError(response.status, await response.json().catch(() => null));
}

/** The answer to what a form asks before it can save. It fails as soon as the save itself would. */
export async function beforeSaving<Result>(asked: Promise<Result>): Promise<Result> {
  const answer = asked.then((result) => ({ result }));
  const inTime = await within(patience.saving, answer);
  if (!inTime) throw new Error('No answer came in time.');
  return inTime.result;
}

/** What others have done since a form was opened; nothing where that can't be had in time. */
export const meanwhile = <Result>(asked: Promise<Result>): Promise<Result | undefined> =>
  within(
    patience.meanwhile,
    asked.catch(() => undefined),
  );

export function encryptPayload(record: object): { data: string } {
  return { data: encrypt(JSON.stringify(record)) };
}

/** The decrypted answer; one that came in plain, or under another pass phrase, stays as it is. */
export function decryptResponse(answer: unknown): unknown {
  try {
    return JSON.parse(decrypt((answer as { res: string }).res));
  } catch {
    return answer;
  }
}
