import { Directory, Filesystem } from '@capacitor/filesystem';
import { Share } from '@capacitor/share';
import { isDevice } from './app';
import { dataAddress } from './picture';

/** Around an A3 page, in millimetres. */
const margin = 10;
/** What it leaves, in pixels at 96 dots per inch. */
const width = 1046;
const height = 1511;
const millimetres = (pixels: number) => (pixels * 277) / width;

/** Where something begins and ends on its way down the document. */
interface Stretch {
  top: number;
  bottom: number;
}

/**
 * Turns HTML into a PDF and hands it to the share menu, in a browser to the downloads. A page ends above what
 * it would cut: a line of text, a picture, an element of the class "card"; and never below an element of the class
 * "heading". Tells how many pictures could not be had; nothing when the user closed that menu.
 */
export async function sharePdf(html: string, fileName: string): Promise<{ missing: number } | undefined> {
  const { jsPDF: Pdf } = await import('jspdf');
  const pdf = new Pdf({ format: 'a3' });
  const { page, missing } = await withPictures(html);
  const frame = await layOut(page);
  try {
    const { body } = frame.contentDocument!;
    const links = Array.from(body.querySelectorAll<HTMLAnchorElement>('a[href^="http"]'), (link) =>
      Array.from(link.getClientRects(), (place) => ({ url: link.href, place })),
    ).flat();
    for (const [number, stretch] of pagesOf(wholes(body), body.offsetHeight).entries()) {
      if (number) pdf.addPage();
      const { top, bottom } = stretch;
      const picture = await draw(body, stretch);
      pdf.addImage(picture, 'JPEG', margin, margin, millimetres(width), millimetres(bottom - top));
      for (const { url, place } of links.filter(({ place }) => place.top >= top && place.top < bottom)) {
        const [x, y, w, h] = [place.left, place.top - top, place.width, place.height].map(millimetres);
        pdf.link(margin + x, margin + y, w, h, { url });
      }
    }
  } finally {
    frame.remove();
  }

  const path = writable(fileName);
  if (!isDevice()) {
    pdf.save(path);
    return { missing };
  }
  const data = pdf.output('datauristring').split(',')[1];
  const { uri } = await Filesystem.writeFile({ path, data, directory: Directory.Cache });
  return Share.share({ files: [uri] }).then(
    () => ({ missing }),
    (error: Error) => {
      if (error.message === 'Share canceled') return undefined;
      throw error;
    },
  );
}

/** People type names that no file system takes: with signs of its own, or of more bytes than it has room for. */
export function writable(fileName: string): string {
  const letters = [...fileName.replace(/\.pdf$/, '').replace(/[\\/:*?"<>|]/g, '-')];
  const name = () => `${letters.join('')}.pdf`;
  while (new TextEncoder().encode(name()).length > 200) letters.pop();
  return name();
}

/** The pages of a document that ends at `end`. Only what is taller than a page is cut. */
export function pagesOf(pieces: readonly Stretch[], end: number): Stretch[] {
  const pages: Stretch[] = [];
  for (let top = 0; top < end;) {
    let bottom = top + height;
    // To end above one piece may cut another beside it. Neighbours often overlap by a part of a pixel.
    const isCut = (piece: Stretch) =>
      piece.top > top &&
      piece.top < bottom &&
      piece.bottom > bottom + 1 &&
      piece.bottom - piece.top <= height;
    for (let cut = pieces.filter(isCut); cut.length; cut = pieces.filter(isCut)) {
      bottom = Math.min(...cut.map((piece) => piece.top));
    }
    bottom = Math.min(bottom, end);
    pages.push({ top, bottom });
    top = bottom;
  }
  return pages;
}

/** What stays in one piece. */
function wholes(body: HTMLElement): Stretch[] {
  const { ownerDocument: document } = body;
  const range = document.createRange();
  const texts = document.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  const pieces: Stretch[] = Array.from(body.querySelectorAll('img, .card'), (element) =>
    element.getBoundingClientRect(),
  );
  while (texts.nextNode()) {
    range.selectNodeContents(texts.currentNode);
    pieces.push(...range.getClientRects());
  }
  const headings = Array.from(body.querySelectorAll('.heading'), (element) =>
    element.getBoundingClientRect(),
  );
  return [...pieces, ...headings.map((heading) => withNext(heading, pieces))];
}

/** A heading with the first of what stands below it. */
export function withNext({ top, bottom }: Stretch, pieces: readonly Stretch[]): Stretch {
  const below = pieces.filter((piece) => piece.top >= bottom - 1);
  const next = below.reduce((first, piece) => (piece.top < first.top ? piece : first), below[0]);
  return { top, bottom: next?.bottom ?? bottom };
}

/** One page as a JPEG. */
async function draw(body: HTMLElement, { top, bottom }: Stretch): Promise<string> {
  const { default: html2canvas } = await import('html2canvas-pro');
  // It copies the whole document each time, so what is far off goes meanwhile. That moves the page up.
  const places = Array.from(body.querySelectorAll('*'), (element) => ({
    element,
    place: element.getBoundingClientRect(),
  })).filter(({ place }) => place.height);
  const above = places.filter(({ place }) => place.bottom < top - 300);
  const below = places.filter(({ place }) => place.top > bottom + 300);
  const show = (row: typeof places, isShown: boolean) =>
    row.forEach(({ element }) => element.toggleAttribute(ignored, !isShown));

  const full = body.getBoundingClientRect().height;
  show(above, false);
  const y = top - (full - body.getBoundingClientRect().height);
  show(below, false);
  try {
    const canvas = await html2canvas(body, { scale: 2, y, width, height: bottom - top, logging: false });
    const picture = canvas.toDataURL('image/jpeg', 0.9);
    // iOS counts its memory until it is cleared away.
    canvas.width = canvas.height = 0;
    return picture;
  } finally {
    show([...above, ...below], true);
  }
}

/** Marks what html2canvas passes over: its own frame, and what our style hides. */
const ignored = 'data-html2canvas-ignore';

/** To be removed after use. */
async function layOut(page: string): Promise<HTMLIFrameElement> {
  const frame = document.createElement('iframe');
  // Scripts in the HTML stay dead.
  frame.sandbox.add('allow-same-origin');
  // Of one width, so that all devices give the same pages.
  frame.style.cssText = `position: fixed; left: -9999px; width: ${width}px; border: 0`;
  frame.inert = true;
  frame.srcdoc = page;
  const laidOut = new Promise((done) => (frame.onload = done));
  document.body.append(frame);
  await laidOut;
  return frame;
}

/** The same HTML with each picture in it: html2canvas may find them too late, or not at all. */
async function withPictures(html: string): Promise<{ page: string; missing: number }> {
  const { head, body, documentElement } = new DOMParser().parseFromString(html, 'text/html');
  // A scroll bar would take some of the width.
  documentElement.style.overflow = 'hidden';
  body.style.cssText = 'display: flow-root; margin: 0; font-family: sans-serif';
  head.insertAdjacentHTML(
    'beforeend',
    `<style>:not(iframe)[${ignored}] { display: none !important }</style>`,
  );
  let missing = 0;
  await Promise.all(
    Array.from(body.querySelectorAll('img'), async (picture) => {
      const address = picture.getAttribute('src') ?? '';
      picture.src = await dataAddress(address, 800).catch(() => {
        missing++;
        return dataAddress('assets/imgs/n-i2.png', 800);
      });
    }),
  );
  return { page: `<!DOCTYPE html>${documentElement.outerHTML}`, missing };
}
