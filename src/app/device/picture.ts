import { CapacitorHttp } from '@capacitor/core';
import { toBase64 } from '../core/wire/cipher';
import { patience } from '../core/wire/exchange';
import { isDevice } from './app';

/**
 * A picture in an address that holds it, at most so many pixels wide and high: for where its own address helps nobody.
 * Rejects when it can't be had.
 */
export async function dataAddress(address: string, longest: number): Promise<string> {
  const isForeign = new URL(address, location.href).origin !== location.origin;
  const picture = new Image();
  picture.src = await (isDevice() && /^https?:/.test(address) && isForeign ? getNatively : get)(address);
  await picture.decode();
  return address.startsWith('data:') ? address : shrunk(picture, longest);
}

async function get(address: string): Promise<string> {
  // What the screen shows already can fail from the cache.
  const answer = await fetch(address, { cache: 'reload', signal: AbortSignal.timeout(patience.picture) });
  const content = await answer.blob();
  return `data:${content.type};base64,${toBase64(new Uint8Array(await content.arrayBuffer()))}`;
}

/** In the phone app every picture is on another host, which need not let a web view read it. */
async function getNatively(url: string): Promise<string> {
  const limits = { connectTimeout: patience.picture, readTimeout: patience.picture };
  const { data, headers } = await CapacitorHttp.get({ url, responseType: 'blob', ...limits });
  const type = Object.entries(headers).find(([name]) => name.toLowerCase() === 'content-type')?.[1];
  return `data:${type ?? ''};base64,${data}`;
}

/** Photos are far larger than anybody shows them, and there may be dozens. */
function shrunk(picture: HTMLImageElement, longest: number): string {
  const { naturalWidth, naturalHeight, src } = picture;
  const scale = longest / Math.max(naturalWidth, naturalHeight);
  if (scale >= 1) return src;
  const canvas = document.createElement('canvas');
  canvas.width = naturalWidth * scale;
  canvas.height = naturalHeight * scale;
  const context = canvas.getContext('2d')!;
  context.fillStyle = '#fff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', 0.85);
}
