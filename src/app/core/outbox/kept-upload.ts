import { KeepableUpload, UploadForm, upload } from '../file-upload';
import { createUID } from '../identifiers';
import { LocalStore } from '../local-store';
import { fromBase64, toBase64 } from '../wire/cipher';

/** An upload that waits on the device. */
export interface KeptUpload {
  url: string;
  /** The text parts; `image` only holds the place of the files. */
  form: UploadForm;
  /**
   * Where its files stand in the store: each by itself, since they are big. Earlier versions have put them all into one
   * text, which this names then. The mark of an empty pad has none.
   */
  files?: string | readonly string[];
  /** What they are called, for the day on which they can't be read any more */
  names?: string[];
}

interface KeptFile {
  /** Photos and drawings have none. */
  name?: string;
  type: string;
  data: string;
}

/** More than that the device can't turn into text without running out of memory. */
const mostBytes = 50_000_000;

/**
 * Writes the files of an upload to disk, one after the other, since a device has no memory for the texts of many.
 * Those that can no longer be read are named in `lost`. When there is no room, nothing stays.
 */
export async function keepUpload(
  store: LocalStore,
  { path, form }: KeepableUpload,
  lost: string[],
): Promise<KeptUpload[]> {
  const given = [form.image].flat().filter((image) => image !== '');
  if (!given.length) return [{ url: path, form }];
  if (given.some((image) => image.size > mostBytes)) throw new Error('The file is too big.');
  const files: string[] = [];
  const names: string[] = [];
  const kept = { url: path, form: { ...form, image: '' as const }, files, names };
  try {
    for (const image of given) {
      const name = image instanceof File ? image.name : 'photo';
      const key = await keepFile(store, image);
      if (key) {
        files.push(key);
        names.push(name);
      } else lost.push(name);
    }
  } catch (error) {
    await dropFiles(store, [kept]);
    throw error;
  }
  return files.length ? [kept] : [];
}

/**
 * The upload as it was before it had to wait. Files that are damaged or gone are named in `lost`; without any other
 * there is no upload.
 */
export async function openUpload(
  store: LocalStore,
  kept: KeptUpload,
  lost: string[] = [],
): Promise<KeepableUpload | undefined> {
  const texts = textsOf(kept);
  if (!texts.length) return upload(kept.url, kept.form);
  const { names = ['photo'] } = kept;
  const image: Blob[] = [];
  for (const [place, key] of texts.entries()) {
    try {
      image.push(...filesIn(await store.bigText(key)));
    } catch {
      // A single text may hold them all.
      lost.push(...(texts.length > 1 ? [names[place]] : names));
    }
  }
  return image.length ? upload(kept.url, { ...kept.form, image }) : undefined;
}

/** The keys of the texts in the store that hold its files */
export const textsOf = ({ files = [] }: KeptUpload): readonly string[] => [files].flat();

/** What can't be deleted now goes at the next start. */
export async function dropFiles(store: LocalStore, uploads: readonly KeptUpload[]): Promise<void> {
  for (const key of uploads.flatMap(textsOf)) await store.dropBig(key).catch(() => undefined);
}

/**
 * Addresses of its files, good until they are revoked. That of a document ends in its name, which tells what it is.
 */
export async function addressesOf(store: LocalStore, kept: KeptUpload): Promise<string[]> {
  const opened = await openUpload(store, kept);
  const files = [opened?.form.image ?? ''].flat().filter((file) => file !== '');
  return files.map((file) => {
    const name = file instanceof File ? `#${encodeURIComponent(file.name)}` : '';
    return URL.createObjectURL(file) + name;
  });
}

/** The upload with the identifier that only its record's answer could tell, where its maker left that empty. */
export function withId<Upload extends { form: UploadForm }>(upload: Upload, id: unknown): Upload {
  const form = { ...upload.form };
  for (const name of ['eptwId', 'answerId']) if (form[name] === '') form[name] = id;
  return { ...upload, form };
}

/** Gives the key of its text in the store; nothing when the file can no longer be read. */
async function keepFile(store: LocalStore, image: Blob): Promise<string | undefined> {
  const content = await image.arrayBuffer().catch(() => undefined);
  if (!content) return undefined;
  const key = `unsaved_upload_${createUID(10)}`;
  const name = image instanceof File ? image.name : undefined;
  const file: KeptFile = { name, type: image.type, data: toBase64(new Uint8Array(content)) };
  await store.keepBig(key, JSON.stringify([file]));
  return key;
}

function filesIn(text: string): Blob[] {
  return (JSON.parse(text) as KeptFile[]).map((file) => {
    const content = [fromBase64(file.data)];
    return file.name === undefined ? new Blob(content, file) : new File(content, file.name, file);
  });
}
