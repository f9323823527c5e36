import { cbc } from '@noble/ciphers/aes.js';
import { concatBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { md5 } from '@noble/hashes/legacy.js';
import { settings } from '../settings';

/** Bodies as `openssl enc -aes-256-cbc -md md5 -base64 -A` writes them: marker, salt and cipher bytes in Base64. */
export function encrypt(text: string, passPhrase = settings.SECRET_KEY): string {
  const salt = crypto.getRandomValues(new Uint8Array(8));
  const cipherBytes = cipher(passPhrase, salt).encrypt(utf8ToBytes(text));
  return toBase64(concatBytes(marker, salt, cipherBytes));
}

/** Throws for anything that isn't a text encrypted with the pass phrase. */
export function decrypt(text: string, passPhrase = settings.SECRET_KEY): string {
  const bytes = fromBase64(text);
  if (marker.some((byte, index) => byte !== bytes[index])) throw new Error('not a salted cipher text');
  const plain = cipher(passPhrase, bytes.subarray(8, 16)).decrypt(bytes.subarray(16));
  return new TextDecoder('utf-8', { fatal: true }).decode(plain);
}

const marker = utf8ToBytes('Salted__');

/** Key and vector are 48 bytes of chained MD5 blocks over the pass phrase and the salt. */
function cipher(passPhrase: string, salt: Uint8Array) {
  const secret = concatBytes(utf8ToBytes(passPhrase), salt);
  const first = md5(secret);
  const second = md5(concatBytes(first, secret));
  const vector = md5(concatBytes(second, secret));
  return cbc(concatBytes(first, second), vector);
}

export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  const binary = atob(text);
  return new Uint8Array(binary.length).map((_, index) => binary.charCodeAt(index));
}

/** In pieces, because byte by byte takes long and all at once are too many arguments. */
export function toBase64(bytes: Uint8Array): string {
  let binary = '';
  for (let at = 0; at < bytes.length; at += 8192) {
    binary += String.fromCharCode(...bytes.subarray(at, at + 8192));
  }
  return btoa(binary);
}
