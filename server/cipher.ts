import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto';
import { settings } from '../src/app/core/settings';

// The app has its own cipher from another library, so that the two ends check each other.

const marker = Buffer.from('Salted__');

/** What `openssl enc -aes-256-cbc -md md5 -base64 -A` makes of the text and the pass phrase of the bodies. */
export function encrypt(text: string): string {
  const salt = randomBytes(8);
  const cipher = createCipheriv('aes-256-cbc', ...keyAndVector(salt));
  return Buffer.concat([marker, salt, cipher.update(text, 'utf8'), cipher.final()]).toString('base64');
}

/** Throws when the text isn't cipher text of this pass phrase. */
export function decrypt(cipherText: string): string {
  const bytes = Buffer.from(cipherText, 'base64');
  if (!bytes.subarray(0, 8).equals(marker)) throw new Error('No salted cipher text');
  const decipher = createDecipheriv('aes-256-cbc', ...keyAndVector(bytes.subarray(8, 16)));
  return Buffer.concat([decipher.update(bytes.subarray(16)), decipher.final()]).toString('utf8');
}

function keyAndVector(salt: Buffer): [Buffer, Buffer] {
  const blocks = [Buffer.alloc(0)];
  for (let i = 0; i < 3; i++) {
    blocks.push(createHash('md5').update(blocks[i]).update(settings.SECRET_KEY).update(salt).digest());
  }
  const bytes = Buffer.concat(blocks);
  return [bytes.subarray(0, 32), bytes.subarray(32)];
}
