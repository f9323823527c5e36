import { Directory, Filesystem } from '@capacitor/filesystem';
import { Share } from '@capacitor/share';
import { toBase64 } from '../core/cipher';
import { isDevice } from './app';

/** What the margins of 10 mm leave of an A3 page. */
const page = { width: 277, height: 400 };

/**
 * Turns HTML into a PDF and hands it to the share menu, in a browser to the downloads. False when the user
 * closed that menu.
 */
export async function sharePdf(html: string, fileName: string): Promise<boolean> {
  const { jsPDF: Pdf } = await import('jspdf');
  const pdf = new Pdf({ format: 'a3' });
  await draw(html, (picture) => {
    const scale = Math.min(page.width / picture.width, page.height / picture.height);
    pdf.addImage(picture, 'JPEG', 10, 10, picture.width * scale, picture.height * scale);
  });
  if (!isDevice()) {
    pdf.save(fileName);
    return true;
  }
  const data = pdf.output('datauristring').split(',')[1];
  const { uri } = await Filesystem.writeFile({ path: fileName, data, directory: Directory.Cache });
  return Share.share({ files: [uri] }).then(
    () => true,
    (error: Error) => {
      if (error.message === 'Share canceled') return false;
      throw error;
    },
  );
}

/** The picture is there only for as long as `take` runs. */
async function draw(html: string, take: (picture: HTMLCanvasElement) => void): Promise<void> {
  const { default: html2canvas } = await import('html2canvas-pro');
  const frame = document.createElement('iframe');
  // Scripts in the HTML stay dead.
  frame.sandbox.add('allow-same-origin');
  // As wide as the page at 96 dots per inch, so that all devices give the same one.
  frame.style.cssText = 'position: fixed; left: -9999px; width: 1046px; border: 0';
  frame.inert = true;
  frame.srcdoc = await withPictures(html);
  const laidOut = new Promise((done) => (frame.onload = done));
  document.body.append(frame);
  try {
    await laidOut;
    const { body } = frame.contentDocument!;
    take(await html2canvas(body, { scale: 2, height: body.offsetHeight, logging: false }));
  } finally {
    frame.remove();
  }
}

/** The same HTML with each picture in it: html2canvas may find them too late, or not at all. */
async function withPictures(html: string): Promise<string> {
  const { body, documentElement } = new DOMParser().parseFromString(html, 'text/html');
  body.style.cssText = 'display: flow-root; margin: 0; font-family: sans-serif';
  await Promise.all(
    Array.from(body.querySelectorAll('img'), async (picture) => {
      const address = picture.getAttribute('src') ?? '';
      picture.src = await dataAddress(address).catch(() => dataAddress('assets/imgs/n-i2.png'));
    }),
  );
  return `<!DOCTYPE html>${documentElement.outerHTML}`;
}

async function dataAddress(address: string): Promise<string> {
  // What the screen shows already can fail from the cache.
  const content = await (await fetch(address, { cache: 'reload' })).blob();
  const picture = new Image();
  picture.src = `data:${content.type};base64,${toBase64(new Uint8Array(await content.arrayBuffer()))}`;
  await picture.decode();
  return picture.src;
}
