import { Camera } from '@capacitor/camera';

/** Takes one picture; nothing when the user cancels. Rejects when the picture can't be read. */
export function takePhoto(): Promise<Blob | undefined> {
  return content(Camera.takePhoto({ quality: 20, correctOrientation: true, webUseInput: true }));
}

/** The same with one that the user chooses from the photo library. */
export function choosePhoto(): Promise<Blob | undefined> {
  return content(
    Camera.chooseFromGallery({ quality: 20, correctOrientation: true }).then(({ results }) => results[0]),
  );
}

async function content(taken: Promise<{ webPath?: string } | undefined>): Promise<Blob | undefined> {
  const address = (await taken.catch(() => undefined))?.webPath;
  return address ? (await fetch(address)).blob() : undefined;
}
