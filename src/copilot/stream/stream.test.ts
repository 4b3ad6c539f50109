/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { fetchClaimAudit, fetchMyWidgets } from '@/app/assistant/assistant';
import { setting } from '@/app/settings';
import * as identity from '@/app/signin/identity';
import type { BusinessWidgetSet } from '@/home/widgets/widgetFigures';
import type { Recorder } from '@/platform/recorder/useRecorder';
import { formatCurrency } from '@/ui/amounts/money';
import { readAnswer, readBlock } from '../answer/readAnswer';
import { RENDER_VOCABULARY } from '../answer/vocabulary';
import { stopAndTranscribe } from '../voice/speech';
import { askQuestion } from './askQuestion';

jest.mock('expo/fetch', () => ({
  fetch: (url: string, request: RequestInit) => globalThis.fetch(url, request),
}));
jest.mock('@/platform/recorder/useRecorder', () => ({}));

const signIn = (login: string) => identity.cognitoSignIn(`${login}@oasis.example`, 'Showroom1!');
const CLOSED = 'The connection closed before the answer finished.';
const UNREACHABLE = 'Could not reach the assistant — check your connection.';

beforeAll(() => signIn('layla'));
afterEach(() => jest.restoreAllMocks());

interface Heard {
  pieces: string[];
  response?: unknown;
  failure?: string;
}

const ask = (query = 'Sales?') =>
  new Promise<Heard>((resolve) => {
    const heard: Heard = { pieces: [] };
    askQuestion(
      { query, sessionId: 's' },
      {
        onText: (piece) => heard.pieces.push(piece),
        onStatus() {
          throw new Error('A fault of the listener ends nothing');
        },
        onResponse: (response) => Object.assign(heard, { response }),
        onFailure: (failure) => Object.assign(heard, { failure }),
        onEnd: () => resolve(heard),
      },
    );
  });

function replyWith(chunks: Uint8Array[], status = 200) {
  const body = new ReadableStream({
    start(stream) {
      for (const chunk of chunks) stream.enqueue(chunk);
      stream.close();
    },
  });
  return jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response(body, { status }));
}

const line = (type: string, data: object) => `data: ${JSON.stringify({ type, data })}\r\n`;
const bytesOf = (...lines: string[]) => new TextEncoder().encode(lines.join(''));

test('a stream split at any byte reads the same, and one that stops at any byte is no finished answer', async () => {
  const whole = bytesOf(
    ': comment\ndata:{"type":"answer_chunk","data":{"text":"no"}}\ndata: {broken\ndata: null\n',
    line('reasoning_step', { step: { description: 'Adding' } }),
    line('answer_chunk', { text: '₹5 🛋' }),
    line('answer_chunk', { text: ' شكرا' }),
    line('complete', { response: 'done' }),
  );
  const late = bytesOf(line('answer_chunk', { text: 'late' }));
  for (let cut = 0; cut < whole.length; cut++) {
    replyWith([whole.slice(0, cut), Uint8Array.from([...whole.slice(cut), ...late])]);
    expect(await ask()).toEqual({ pieces: ['₹5 🛋', ' شكرا'], response: 'done' });
    replyWith([whole.slice(0, cut)]);
    const { failure, pieces } = await ask();
    expect([failure, '₹5 🛋 شكرا'.startsWith(pieces.join(''))]).toEqual([CLOSED, true]);
  }
});

test.each<[string, () => unknown, string]>([
  ['an error event', () => replyWith([bytesOf(line('error', { message: 'Busy' }))]), 'Busy'],
  [
    'an error without words',
    () => replyWith([bytesOf(line('error', { message: {} }))]),
    'Something went wrong.',
  ],
  ['a refusal', () => replyWith([], 500), UNREACHABLE],
  [
    'a failed session read',
    () => jest.spyOn(identity, 'cognitoGetSession').mockRejectedValue(new Error()),
    UNREACHABLE,
  ],
  [
    'no session',
    () => jest.spyOn(identity, 'cognitoGetSession').mockResolvedValue(null),
    'Please sign in again.',
  ],
])('%s ends the answer with its words', async (_, arrange, failure) => {
  arrange();
  expect((await ask()).failure).toBe(failure);
});

test('a question that is cancelled, before it is sent or while it is read, tells nothing more', async () => {
  const told = jest.fn();
  const listener = { onText: told, onStatus: told, onFailure: told, onEnd: told };
  const sent = replyWith([bytesOf(line('answer_chunk', { text: 'a' }), line('answer_chunk', { text: 'b' }))]);
  askQuestion({ query: 'never', sessionId: 's' }, listener)();
  await new Promise<void>((resolve) => {
    const cancel = askQuestion(
      { query: 'q', sessionId: 's' },
      { ...listener, onText: () => resolve(cancel()) },
    );
  });
  expect(sent.mock.calls.map(([, request]) => request?.body)).toEqual(['{"query":"q","sessionId":"s"}']);
  await ask();
  expect(told).not.toHaveBeenCalled();
});

const blocksOf = ({ response }: Heard) => readAnswer(response).structured?.blocks.map(readBlock) ?? [];

test('the local gateway uses every kind of block, and each of its figures is its claim', async () => {
  const questions = [
    'Sales last month',
    'Who owes us?',
    'Low stock',
    'Late deliveries',
    'My approvals',
    'Weather?',
  ];
  const answers = await Promise.all(questions.map((question) => ask(question)));
  for (const { pieces, response } of answers) expect(pieces.join('')).toBe(readAnswer(response).narrative);
  const blocks = answers.flatMap(blocksOf);
  expect(new Set(blocks.map((block) => block?.type))).toEqual(new Set(Object.keys(RENDER_VOCABULARY)));
  for (const { value, claimId = '' } of blocks.flatMap((block) =>
    block?.type === 'metrics' ? block.items : [],
  )) {
    const { claim } = await fetchClaimAudit(claimId);
    expect(value).toBe(
      claim.unit === 'count' ? String(claim.value) : formatCurrency(claim.value, claim.unit),
    );
  }
});

test("a question about a week is about Home's week", async () => {
  const { period } = (await fetchMyWidgets({ preset: 'last_week' })) as BusinessWidgetSet;
  const [metrics] = blocksOf(await ask('How were sales last week?'));
  const { claim } = await fetchClaimAudit((metrics?.type === 'metrics' && metrics.items[0]?.claimId) || '');
  expect({ from: claim.periodStart, to: claim.periodEnd }).toEqual(period);
});

test('the local gateway wants a token, and tells a role nothing that it may not see', async () => {
  const forged = { method: 'POST', headers: { Authorization: 'Bearer forged' }, body: '{"query":"Sales"}' };
  expect((await fetch(`${setting('copilotGatewayUrl')}/`, forged)).status).toBe(401);
  await signIn('bilal');
  expect(blocksOf(await ask('Who owes us?'))).toMatchObject([{ type: 'limits', kind: 'data' }]);
});

test('speech to text needs its token and a recording, and silence is not taken for a question', async () => {
  const heard = (content: string) =>
    stopAndTranscribe({ stop: async () => ({ bytes: bytesOf(content), mimeType: 'audio/m4a' }) } as Recorder);
  const say = (body: string) => fetch(`${setting('speechUrl')}/sentence`, { method: 'PUT', body });
  await say(' Low stock ');
  expect(await heard('0000ftypM4A ')).toBe('Low stock');
  await expect(heard('no audio')).rejects.toThrow('transcription failed (400)');
  await say(' ');
  await expect(heard('0000ftypM4A ')).rejects.toThrow('did not catch that — try again');
  expect(
    (await fetch(`${setting('speechUrl')}/v1/listen`, { method: 'POST', body: '0000ftyp' })).status,
  ).toBe(401);
});
