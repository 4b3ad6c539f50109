/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { advanceSOP, fetchMyMission, startSOP, submitSOPFeedback } from '@/app/assistant/assistant';
import { setCompanyContext, setUserContext } from '@/app/backend/client';
import { cognitoSignIn } from '@/app/signin/identity';
import { loadOffline, offlineSteps } from './offlineStore';
import { recordStep } from './recordStep';
import { replaySteps } from './replay';
import { clearRejected, emptyOffline, ownPart, setEvidenceUrl } from './stepQueue';

const mockFiles = new Set<string>();
jest.mock('@/platform/files/readFile', () => ({ readFile: async () => Uint8Array.of(1) }));
jest.mock('@/platform/files/deleteFile', () => ({
  deleteFile: async (file: string) => mockFiles.delete(file),
}));
jest.mock('@/platform/files/keptFiles', () => ({
  fileExists: async (file: string) => mockFiles.has(file),
  keepFile: async (file: string) => mockFiles.add(`kept:${file}`) && `kept:${file}`,
}));

const { fetch: realFetch } = globalThis;
const STEPS = ['papers', 'count', 'photo', 'damage', 'store'];
let subjects = 0;

async function signIn(login: string) {
  await cognitoSignIn(`${login}@oasis.example`, 'Showroom1!');
  setCompanyContext(demoId('company:oasis'));
  setUserContext(demoId(`user:${login}`));
}

const start = (subjectId = `po-${++subjects}`, sopKey = 'grn_receiving') =>
  startSOP({ sopKey, subjectType: 'purchase_order', subjectId });
const newRun = async () => (await start()).execution?.id ?? '';

const record = (executionId: string, stepKey: string) =>
  recordStep({
    executionId,
    stepKey,
    stepStatus: 'done',
    value: ' 4',
    evidenceLocalUri: stepKey === 'photo' ? 'a.jpg' : undefined,
  });

/** Requests to these addresses get this status, get lost (0), or lose their answer (-1). */
function disturb(address: RegExp, status: number) {
  globalThis.fetch = async (input, init) => {
    if (!address.test(String(input))) return realFetch(input, init);
    if (status > 0) return new Response('<html>', { status });
    if (status < 0) await realFetch(input, init);
    throw new TypeError('Network request failed');
  };
}

function mend() {
  globalThis.fetch = realFetch;
}

async function queued(steps: string[]) {
  const run = await newRun();
  disturb(/./, 0);
  for (const step of steps) await record(run, step);
  await replaySteps();
  mend();
  return run;
}

const waiting = async () => (await loadOffline()).queue.map(({ stepKey }) => stepKey);

async function arrived(run: string) {
  const rows = await sql<{ key: string }>(
    `select key from assistant.sop_executions, jsonb_each(step_states) where id = $1 order by value ->> 'recorded_at'`,
    [run],
  );
  return rows.map(({ key }) => key);
}

beforeEach(async () => {
  mend();
  mockFiles.clear();
  await signIn('tariq');
  await offlineSteps.change(emptyOffline);
});

test.each([
  ...[401, 408, 429, 503, 200, 0].map((status) => [/sop\/advance/, status, STEPS] as const),
  [/s3-presign/, 403, STEPS.slice(2)] as const,
  [/objects/, 500, STEPS.slice(2)] as const,
])('when %s answers %d the steps stay, and arrive in order later', async (address, status, left) => {
  const run = await queued(STEPS);
  disturb(address, status);
  await replaySteps();
  expect([await waiting(), mockFiles.size]).toEqual([left, 1]);
  mend();
  await replaySteps();
  expect([await arrived(run), await loadOffline(), mockFiles.size]).toEqual([STEPS, emptyOffline(), 0]);
});

test('a new step goes behind those that wait, and two replays at once send each step of every run once', async () => {
  const [first, second] = [await queued(['papers', 'count']), await queued(['papers'])];
  const sent = jest.spyOn(globalThis, 'fetch');
  await Promise.all([record(first, 'damage'), replaySteps(), replaySteps()]);
  await replaySteps();
  expect(sent).toHaveBeenCalledTimes(4);
  sent.mockRestore();
  expect([await arrived(first), await arrived(second)]).toEqual([['papers', 'count', 'damage'], ['papers']]);
});

test('the last step, whose answer got lost, is not taken for refused, and its photo is uploaded once', async () => {
  const run = await newRun();
  for (const step of ['papers', 'count', 'store']) await record(run, step);
  await replaySteps();
  disturb(/sop\/advance/, -1);
  expect(await record(run, 'photo')).toBeNull();
  disturb(/s3-presign/, 500);
  await replaySteps();
  expect(await loadOffline()).toEqual(emptyOffline());
});

test('a refused step and one whose photo is gone are set aside, and the others go on', async () => {
  const run = await queued(['papers', 'unknown', 'photo', 'store']);
  mockFiles.clear();
  await replaySteps();
  const { rejected } = await loadOffline();
  expect(rejected.map(({ error }) => error)).toEqual([
    'unknown_step',
    'the photo is no longer on this phone',
  ]);
  expect(await arrived(run)).toEqual(['papers', 'store']);

  await queued(['papers']);
  disturb(/sop\/advance/, 409);
  await replaySteps();
  expect([await waiting(), (await loadOffline()).rejected.length]).toEqual([[], 3]);
});

test('a photo that another tab of the browser has just uploaded is not missed', async () => {
  const run = await queued(['photo']);
  const [step] = (await loadOffline()).queue;
  const upload = () =>
    offlineSteps.change((state) => setEvidenceUrl(state, step?.id ?? '', 'https://files.example/a.jpg'));
  jest.spyOn(mockFiles, 'has').mockImplementationOnce(() => upload().then(() => false) as never);
  await replaySteps();
  expect([await arrived(run), await loadOffline()]).toEqual([['photo'], emptyOffline()]);
});

test('a step in whose upload a colleague has signed in is sent when its user is back', async () => {
  const run = await newRun();
  globalThis.fetch = async (...request) => {
    setUserContext(demoId('user:layla'));
    return realFetch(...request);
  };
  await record(run, 'photo');
  mend();
  await replaySteps();
  expect(await waiting()).toEqual(['photo']);
  await signIn('tariq');
  await replaySteps();
  expect(await arrived(run)).toEqual(['photo']);
});

test("a colleague's steps are neither sent, shown nor dismissed; those that name nobody are one's own", async () => {
  const run = await queued(['unknown']);
  await replaySteps();
  await queued(['papers']);
  await signIn('layla');
  await replaySteps();
  const state = await loadOffline();
  expect([state.queue.length, state.rejected.length]).toEqual([1, 1]);
  expect(ownPart(state, demoId('user:layla'))).toEqual(emptyOffline());
  expect(clearRejected(state, demoId('user:layla'))).toEqual(state);

  await signIn('tariq');
  const queue = state.queue.map(({ userId, ...item }) => ({ ...item, executionId: run }));
  await AsyncStorage.setItem('copilot.offline.v1', JSON.stringify({ queue, rejected: [] }));
  await replaySteps();
  expect(await arrived(run)).toEqual(['papers']);
  await AsyncStorage.setItem('copilot.offline.v1', JSON.stringify({ queue, rejected: 1 }));
  expect(await loadOffline()).toEqual(emptyOffline());
});

test('the service keeps one run for a subject, lists it as work, and names each refusal', async () => {
  const [one, other] = await Promise.all([start('shared'), start('shared')]);
  const run = one.execution?.id ?? '';
  const refusalOf = async (stepKey: string, stepStatus = 'done', executionId = run) =>
    (await advanceSOP({ executionId, stepKey, stepStatus })).error;
  const isWork = async () => (await fetchMyMission()).work_items.some(({ source_id }) => source_id === run);
  expect([other.execution?.id, await isWork()]).toEqual([run, true]);
  expect(await refusalOf('papers', 'skipped')).toBe('required_step_cannot_be_skipped');
  expect(await refusalOf('count')).toBe('evidence_value_required');
  expect(await refusalOf('photo')).toBe('evidence_photo_required');
  expect(await refusalOf('papers', 'done', 'none')).toBe('not_found');
  expect((await start('shared', 'none')).error).toBe('sop_not_found');
  expect((await start('shared', 'po_approval')).error).toBe('not_applicable');

  await signIn('layla');
  expect([(await start('shared')).error, await refusalOf('papers')]).toEqual([
    'not_assignee',
    'not_assignee',
  ]);
  await expect(submitSOPFeedback({ executionId: run, useful: 'no' })).rejects.toMatchObject({ status: 404 });
  await signIn('nadia');
  await expect(start()).rejects.toMatchObject({ status: 403, code: 'skill_denied' });

  await signIn('tariq');
  for (const step of STEPS) await record(run, step);
  expect([await refusalOf('damage', 'skipped'), await isWork()]).toEqual(['not_in_progress', false]);
  expect((await start('shared')).execution).toMatchObject({ id: run, status: 'completed' });
});
