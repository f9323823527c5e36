import type { FileUploadService } from '../file-upload';
import type { Id } from '../identifiers';
import type { LocalStore } from '../local-store';
import type { KeptUpload } from './kept-upload';
import { Queue, QueuedSave, filesOf } from './queue';

/** A stage that was signed without network and without a drawing. */
interface SignatureMark {
  url: string;
  id: Id;
  permit_user_type: Id;
  permit_type: Id;
}

const keys = ['unsaved_upload_array', 'unsaved_sign_new_array'] as const;

/** In earlier versions files and the marks of signatures had lists of their own. What they hold joins the queue. */
export function takeInEarlierLists(store: LocalStore, queue: Queue, uploads: FileUploadService): void {
  const known = new Set(queue.entries.flatMap(filesOf).map(({ files }) => files));
  const files = (store.json<KeptUpload[]>(keys[0]) ?? []).filter((one) => !known.has(one.files));
  const marks = (store.json<SignatureMark[]>(keys[1]) ?? []).map((mark): KeptUpload => {
    const { id, permit_type, permit_user_type, url } = mark;
    const { form } = uploads.uploadSignatureForEPTWFromLocalStorage(url, id, permit_user_type, permit_type);
    return { url, form };
  });
  const saves = [...files, ...marks].map((one): QueuedSave => ({ sync_status: '0', uploads: [one] }));
  if (!saves.length) return;
  const forget = () => keys.forEach((key) => store.remove(key));
  queue.takeIn(saves).then(forget, () => undefined);
}
