import { Camera } from '@capacitor/camera';

/** Takes one picture. Nothing comes back when the user cancels or the camera fails. */
export function takePhoto(): Promise<Blob | undefined> {
  return content(Camera.takePhoto({ quality: 20, correctOrientation: true, webUseInput: true }));
}

/** Lets the user choose one picture of the photo library; nothing when he cancels. */
export function choosePhoto(): Promise<Blob | undefined> {
  return content(
    Camera.chooseFromGallery({ quality: 20, correctOrientation: true }).then(({ results }) => results[0]),
  );
}

async function content(taken: Promise<{ webPath?: string } | undefined>): Promise<Blob | undefined> {
  try {
    const address = (await taken)?.webPath;
    return address ? await (await fetch(address)).blob() : undefined;
  } catch {
    return undefined;
  }
}
