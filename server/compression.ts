import type { FastifyReply, FastifyRequest } from 'fastify';
import { pipeline, Readable } from 'node:stream';
import { createGzip } from 'node:zlib';

const isText = /^(text\/|application\/(javascript|json|manifest)|image\/svg)/;

/**
 * Sends the app's own files compressed, for phones on slow lines. Answers of operations stay as they are: cipher text
 * hardly shrinks.
 */
export async function compressFiles(request: FastifyRequest, reply: FastifyReply, payload: unknown) {
  const isWanted = String(request.headers['accept-encoding']).includes('gzip');
  const isWhole = payload instanceof Readable && reply.statusCode === 200;
  if (!isWhole || !isWanted || !isText.test(String(reply.getHeader('content-type')))) return payload;
  reply.removeHeader('content-length').headers({ 'content-encoding': 'gzip', vary: 'accept-encoding' });
  // Ends the file's stream too when the reader goes away.
  return pipeline(payload, createGzip(), () => undefined);
}
