import { FileTransfer } from '@capacitor/file-transfer';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { isDevice } from './app';

/**
 * Stores a file of the server under its own name: on a device in the folder of documents, in a browser among the
 * downloads. Rejects when that fails.
 */
export async function download(address: string): Promise<void> {
  const name = nameOf(address);
  if (isDevice()) {
    // Up to Android 10 that folder is the user's to open; everywhere else this asks nothing.
    await Filesystem.requestPermissions();
    const { uri: path } = await Filesystem.getUri({ path: name, directory: Directory.Documents });
    await FileTransfer.downloadFile({ url: address, path });
    return;
  }
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`Download failed: ${answer.status}`);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(await answer.blob());
  link.download = name;
  link.click();
  URL.revokeObjectURL(link.href);
}

/** As people read it: "Safety plan.pdf", not "Safety%20plan.pdf". */
function nameOf(address: string): string {
  const name = new URL(address, location.href).pathname.split('/').pop()!;
  try {
    // A file's name names no folder.
    return decodeURIComponent(name).replace(/[\\/]/g, '-');
  } catch {
    return name;
  }
}
