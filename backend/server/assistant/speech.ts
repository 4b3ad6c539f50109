import { randomUUID } from 'node:crypto';
import type { Database } from '../postgres/database';
import type { ServerlessFunction, Service } from '../service';

export const SPEECH_PREFIX = '/speech';

const TOKEN_SECONDS = 30;
const tokenEnds = new Map<string, number>();
const sentences = new WeakMap<Database, string>();

/** A token for the transcription, so that the vendor's key never reaches a phone. */
export const speechToken: ServerlessFunction = async () => {
  for (const [token, end] of tokenEnds) if (end < Date.now()) tokenEnds.delete(token);
  const token = randomUUID();
  tokenEnds.set(token, Date.now() + TOKEN_SECONDS * 1000);
  return Response.json({ access_token: token, expires_in: TOKEN_SECONDS });
};

function isAudio(type: string | null, bytes: Buffer): boolean {
  if (type === 'audio/m4a') return bytes.toString('latin1', 4, 8) === 'ftyp';
  return type === 'audio/webm' && bytes.toString('hex', 0, 4) === '1a45dfa3';
}

/**
 * Speech to text that recognises nothing: it checks the token and that it is sent a recording, and answers the sentence that
 * was last set with `PUT /speech/sentence`.
 */
export const speechService: Service = {
  prefix: SPEECH_PREFIX,
  async handle(request, { db }) {
    const asked = `${request.method} ${new URL(request.url).pathname.slice(SPEECH_PREFIX.length)}`;
    if (asked === 'PUT /sentence') {
      sentences.set(db, await request.text());
      return new Response(null, { status: 204 });
    }
    if (asked !== 'POST /v1/listen') return Response.json({ err_msg: 'Not found' }, { status: 404 });
    const token = request.headers.get('authorization')?.replace(/^Bearer /, '') ?? '';
    if ((tokenEnds.get(token) ?? 0) < Date.now())
      return Response.json({ err_msg: 'Invalid credentials' }, { status: 401 });
    if (!isAudio(request.headers.get('content-type'), Buffer.from(await request.arrayBuffer())))
      return Response.json({ err_msg: 'Corrupt or unsupported audio' }, { status: 400 });
    const transcript = sentences.get(db) ?? 'How are sales this month?';
    return Response.json({ results: { channels: [{ alternatives: [{ transcript }] }] } });
  },
};
