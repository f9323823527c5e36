import { KeepableUpload, UploadForm, upload } from '../file-upload';
import { createUID } from '../identifiers';
import { LocalStore } from '../local-store';
import { fromBase64, toBase64 } from '../wire/cipher';

/** An upload that waits on the device. */
export interface KeptUpload {
  url: string;
  /** The text parts; `image` only holds the place of the files. */
  form: UploadForm;
  /** Where the files stand in the store: by themselves, since they are big. The mark of an empty pad has none. */
  files?: string;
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

/** Writes the files of an upload to disk. Those that can no longer be read are named in `lost`. */
export async function keepUpload(
  store: LocalStore,
  { path, form }: KeepableUpload,
  lost: string[],
): Promise<KeptUpload[]> {
  const given = [form.image].flat();
  if (!given.some(Boolean)) return [{ url: path, form }];
  if (given.some((image) => image && image.size > mostBytes)) throw new Error('The file is too big.');
  const images: (KeptFile | '')[] = [];
  const names: string[] = [];
  for (const image of given) {
    const name = image instanceof File ? image.name : undefined;
    try {
      const data = image && toBase64(new Uint8Array(await image.arrayBuffer()));
      images.push(image && { name, type: image.type, data });
      names.push(name ?? 'photo');
    } catch {
      lost.push(name ?? 'photo');
    }
  }
  if (!images.length) return [];
  const files = `unsaved_upload_${createUID(10)}`;
  await store.keepBig(files, JSON.stringify(images));
  return [{ url: path, form: { ...form, image: '' }, files, names }];
}

/** The upload as it was before it had to wait. Rejects when its files are damaged or gone. */
export async function openUpload(store: LocalStore, kept: KeptUpload): Promise<KeepableUpload> {
  if (!kept.files) return upload(kept.url, kept.form);
  const images = JSON.parse(await store.bigText(kept.files)) as (KeptFile | '')[];
  const image = images.map((file) => {
    if (!file) return file;
    const content = [fromBase64(file.data)];
    return file.name === undefined ? new Blob(content, file) : new File(content, file.name, file);
  });
  return upload(kept.url, { ...kept.form, image });
}

/**
 * Addresses of its files, good until they are revoked. That of a document ends in its name, which tells what it is.
 */
export async function addressesOf(store: LocalStore, kept: KeptUpload): Promise<string[]> {
  const { form } = await openUpload(store, kept);
  const files = [form.image].flat().filter((file) => file !== '');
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
