/** @jest-environment ./backend/testing/environment.ts */
import { countRounds, hurryRetries, interfere, refuse } from '@backend/testing/network';
import { answerWith, sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { setCompanyContext } from '@/app/backend/client';
import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { localId } from '@/app/backend/ids';
import { setTenantTimezone } from '@/app/company/tenantClock';
import { fetchAssignableDeliveries } from '../dispatch/dispatch';
import { writeDeliveredQuantity } from '../notes/noteLines';
import { fetchUnsettledDrivers } from '../settlement/unsettledCash';
import { canAssign } from '../statusRules';
import { DELIVERED_AND_PAID_ONCE, type Depot, noteById, openDepot, outcomeOf } from '../testRows';
import { completeDelivery } from './completeDelivery';
import {
  discardRefusedProof,
  drainPodQueue,
  enqueue,
  getPendingPodCount,
  retryRefusedProof,
  submitPOD,
} from './podQueue';
import { type PodSubmission, podStore, type QueuedProof } from './podStore';

/** The phone's files, with their content. */
const mockFiles = new Map<string, string>();
/**
 * Asked by the mocked keepFile before each copy. The set-up before each test doesn't reset it, so
 * a test that replaces it has to put it back. The `mock` prefix lets Jest's hoisted mock factories
 * refer to it.
 */
let mockCanKeep = (_source: string) => true;
// Hands out the text held in mockFiles as bytes, so an upload carries content such as 'door',
// which evidenceOf can read back from the stored address.
jest.mock('@/platform/files/readFile', () => ({
  readFile: async (file: string) => new TextEncoder().encode(mockFiles.get(file)),
}));
jest.mock('@/platform/files/deleteFile', () => ({
  deleteFile: async (file: string) => mockFiles.delete(file),
}));
jest.mock('@/platform/files/keptFiles', () => ({
  fileExists: async (file: string) => mockFiles.has(file),
  keepFile: async (source: string) => {
    if (!mockCanKeep(source)) throw new Error('No space left on device');
    const kept = `kept:${Math.random().toString(36).slice(2)}.png`;
    // A data URL is no key in the map, so it becomes the content of its own copy. That is why the
    // signature reads back as SIGNATURE, while a photo's copy takes over 'door' or 'room'.
    mockFiles.set(kept, mockFiles.get(source) ?? source);
    return kept;
  },
}));

/**
 * Fits the pattern that keepPictures asks for: `data:`, a comma and at least one character after
 * it.
 */
const SIGNATURE = 'data:image/png;base64,c2lnbmVk';
/**
 * Taken before a test replaces fetch. meet forwards to it, and evidenceOf reads through it, so
 * that looking at the result is neither disturbed nor counted.
 */
const realFetch = globalThis.fetch;
let depot: Depot;

beforeAll(hurryRetries);
beforeEach(async () => {
  depot = await openDepot();
  await AsyncStorage.clear();
  mockFiles.clear();
});
// Several tests end with a fault still in place, and the next one would start under it.
afterEach(() => {
  globalThis.fetch = realFetch;
});

/**
 * A fault receives the real request as a function and decides whether it is carried out at all.
 * That separates a request that never arrived from one whose answer was lost.
 */
type Fault = (send: () => Promise<Response>) => Promise<Response>;
/**
 * Rejects the way React Native's fetch does without a network. It takes no argument, so it can
 * stand as a fault and also behind `send().then`.
 */
const lost = () => Promise.reject(new TypeError('Network request failed'));
/**
 * Leaves `send` uncalled, so the backend sees nothing of the request. The body is HTML, as from a
 * gateway, and can't be parsed as JSON.
 */
const answering = (status: number) => async () => new Response('<html>No</html>', { status });

/** The chosen requests of the app meet the fault. Answers the requests made. */
function meet(fault: Fault, isChosen: (request: string, index: number) => boolean = () => true) {
  const requests: string[] = [];
  // Wraps realFetch and not the fetch in place, so each call of meet replaces the fault before it
  // instead of adding to it.
  globalThis.fetch = (input, init) => {
    const send = () => realFetch(input, init);
    const request = `${init?.method} ${new URL(String(input)).pathname}`;
    // Requests to a path ending in /testing pass untouched and uncounted; otherwise they would
    // shift the indexes by which tests choose a request.
    if (request.endsWith('/testing')) return send();
    // push answers the new length, so one less is the zero-based index: the first request gets 0.
    // Requests that aren't chosen are counted as well.
    return isChosen(request, requests.push(request) - 1) ? fault(send) : send();
  };
  // The same array goes on growing after it is returned, so a test can install this first and
  // count the requests later.
  return requests;
}
/**
 * Chooses no request, so `lost` is not used. It ends an earlier fault and still counts what is
 * sent.
 */
const online = () => meet(lost, () => false);

async function proofWithEvidence() {
  const { id } = await depot.noteInTransit();
  mockFiles.set('cache/1.jpg', 'door').set('cache/2.jpg', 'room');
  return depot.proof(id, { signatureDataUrl: SIGNATURE, photoLocalUris: ['cache/1.jpg', 'cache/2.jpg'] });
}

/**
 * Stands for the phone clearing its cache. From here on a proof can rely only on its kept copies.
 * The second photo goes only if the first was still there.
 */
const emptyCache = () => mockFiles.delete('cache/1.jpg') && mockFiles.delete('cache/2.jpg');

/**
 * Answers the contents in a fixed order, the signature first and then the photos as the note lists
 * them. A missing signature stays empty instead of being fetched.
 */
async function evidenceOf(noteId: string) {
  const { signature_url, photo_urls } = await noteById(noteId);
  return Promise.all(
    [signature_url, ...(photo_urls ?? [])].map(async (url) => url && (await realFetch(url)).text()),
  );
}

/**
 * Checks both ends: the note and its payment count once with whole pictures, and the phone holds
 * neither an entry nor a file. The file check includes the cache, so the test must have emptied it
 * or the sending must have removed the originals.
 */
async function expectArrivedOnce(noteId: string) {
  expect(await outcomeOf(noteId)).toEqual(DELIVERED_AND_PAID_ONCE);
  expect(await evidenceOf(noteId)).toEqual([SIGNATURE, 'door', 'room']);
  expect(await podStore.read()).toEqual({ queue: [], refused: [] });
  expect([...mockFiles.keys()]).toEqual([]);
}

/** Three uploads of two requests each, a look at the note and at the payments' columns, and the commit. */
const REQUESTS = 9;

test('a proof that meets no fault is sent at once', async () => {
  const proof = await proofWithEvidence();
  const requests = online();
  expect(await submitPOD(proof)).toEqual({ queued: false, status: 'delivered' });
  expect(requests).toHaveLength(REQUESTS);
  // The photos in the cache belong to the caller and outlive a proof sent at once, so they must go
  // before the check for leftover files.
  emptyCache();
  await expectArrivedOnce(proof.deliveryId);
});

test('a proof with several photos leaves also where the line carries one picture at a time', async () => {
  const proof = await proofWithEvidence();
  let sending = 0;
  // The counter rises when a request starts and falls when it ends, whatever its outcome. A second
  // one started meanwhile makes it 2 and is lost, so uploads running side by side would fail here.
  // The filter takes in both requests of an upload.
  meet(
    (send) => (++sending > 1 ? lost() : send()).finally(() => --sending),
    (request) => /^PUT|s3-presign$/.test(request),
  );
  expect(await submitPOD(proof)).toEqual({ queued: false, status: 'delivered' });
  emptyCache();
  await expectArrivedOnce(proof.deliveryId);
});

test('a delivery with cash waits for two rounds of requests, as one without', async () => {
  const { id } = await depot.noteInTransit();
  // The first round reads the note and asks canNameDelivery side by side, the second commits.
  // Waiting for one before asking the other would make it three.
  expect(await countRounds(() => submitPOD(depot.proof(id)))).toBe(2);
});

// In the second and fourth case the backend has done the work although the app sees a failure.
// Sending again must then find that work instead of repeating it.
describe.each<[string, Fault]>([
  ['is lost', lost],
  ['loses its answer', (send) => send().then(lost)],
  ['meets a 502', answering(502)],
  ['is carried out behind a 502', (send) => send().then(answering(502))],
])('whichever request %s', (_, fault) => {
  test.each([
    ['alone', false],
    ['with all that follow', true],
  ])(
    '%s, the proof arrives once and whole',
    async (_how, lasts) => {
      // Breaks each position in turn, 0 to 8, with a new note every time, so that no step of the
      // sending is left untried.
      for (let broken = 0; broken < REQUESTS; broken++) {
        const proof = await proofWithEvidence();
        // With `lasts` unset only the request at `broken` fails, and the app's own further tries
        // may still succeed. With it set, everything after fails too and the proof has to wait in
        // the queue.
        meet(fault, (_request, index) => index === broken || (lasts && index > broken));
        // The answer isn't checked, because it depends on the fault: the proof may be delivered at
        // once or queued.
        await submitPOD(proof);
        emptyCache();
        online();
        // Drains until nothing remains, as one pass may not be enough. A proof that stayed stuck
        // would end in the test's timeout.
        while ((await drainPodQueue()).remaining);
        await expectArrivedOnce(proof.deliveryId);
      }
    },
    90_000,
  );
});

test('a proof that an earlier version of the app has left on the phone arrives once and whole', async () => {
  const proof = await proofWithEvidence();
  meet(lost);
  await submitPOD(proof);
  emptyCache();
  // uploadPictures looks files up in `uploaded` without a check, so an entry stored without it
  // must be given one before its pictures are sent. The replaced id has another form than the one
  // enqueue gave.
  await podStore.change(({ queue, refused }) => ({
    queue: queue.map(({ uploaded: _, ...entry }) => ({ ...entry, id: 'pod_m5x1_k3j9' }) as QueuedProof),
    refused,
  }));
  online();
  while ((await drainPodQueue()).remaining);
  await expectArrivedOnce(proof.deliveryId);
});

describe('a proof that holds the signature itself, and photos in the cache, as an older version of the app has left it on the phone,', () => {
  let proof: PodSubmission;
  beforeEach(async () => {
    proof = await proofWithEvidence();
    const entry = { ...proof, id: localId('pod'), queuedAt: '2026-03-01T10:00:00.000Z', attempts: 0 };
    // Written past enqueue, so no picture has been copied yet. The stored object also has no
    // `refused` list, which reading the store has to make up for.
    await AsyncStorage.setItem('delivery.podQueue.v1', JSON.stringify({ queue: [entry] }));
  });

  test('arrives once and whole, also after the cache was emptied', async () => {
    meet(lost);
    // Nothing can be sent in this drain, but it has to copy the photos, because the cache is
    // emptied right after.
    await drainPodQueue();
    emptyCache();
    online();
    while ((await drainPodQueue()).remaining);
    await expectArrivedOnce(proof.deliveryId);
  });

  test('is sent with its photos although they can not be copied, but never without its signature', async () => {
    await enqueue(depot.proof((await depot.noteInTransit()).id));
    // Not even the signature can be copied now, so this proof stays behind while the other one is
    // sent: one synced, one remaining.
    mockCanKeep = () => false;
    expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 1 });
    // With the signature kept, the photos may go straight from the cache. They still have to
    // arrive, and the originals must be gone afterwards.
    mockCanKeep = (source) => source === SIGNATURE;
    expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
    mockCanKeep = () => true;
    await expectArrivedOnce(proof.deliveryId);
  });

  test('is sent also where the phone can not store the copies with it, which a further try takes again', async () => {
    const full = new Error('Database is full');
    // Two writes fail one after the other; later calls reach the real setItem again, since a spy
    // falls back to it.
    jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(full).mockRejectedValueOnce(full);
    meet(lost);
    await drainPodQueue();
    emptyCache();
    online();
    expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
    await expectArrivedOnce(proof.deliveryId);
  });

  test('keeps its photos also while the one before it waits for the network', async () => {
    // Dated a day before the stored entry so that it stands ahead of it. The photos must be copied
    // even though their own proof's turn hasn't come.
    await enqueue(depot.proof((await depot.noteInTransit()).id), '2026-02-28T10:00:00.000Z');
    meet(lost);
    await drainPodQueue();
    emptyCache();
    online();
    expect(await drainPodQueue()).toEqual({ synced: 2, remaining: 0 });
    await expectArrivedOnce(proof.deliveryId);
  });
});

test.each(['before', 'after'])(
  'an app that ends %s any request of a drain finishes at its next start',
  async (when) => {
    for (let last = 0; last < REQUESTS; last++) {
      const proof = await proofWithEvidence();
      await enqueue(proof);
      emptyCache();
      await new Promise<void>((ended) => {
        // A request that never settles acts like an app that was ended: no code after it runs, not
        // even error handling. For 'after' the backend finishes its work before the test moves on.
        const hang: Fault = async (send) => {
          if (when === 'after') await send();
          ended();
          return new Promise(() => {});
        };
        meet(hang, (_request, index) => index === last);
        // Not awaited, since this drain hangs for good. Waiting for `ended` is enough.
        void startApp().drainPodQueue();
      });
      online();
      // New modules are needed here, because those of the hung drain may still hold it as running.
      await startApp().drainPodQueue();
      await expectArrivedOnce(proof.deliveryId);
    }
  },
);

/** The app's modules anew, over the same storage and files. */
function startApp() {
  // Gives the variable its type. isolateModules runs its callback synchronously, so the new module
  // is in place before the return.
  let queue = { drainPodQueue, submitPOD };
  jest.isolateModules(() => {
    // doMock isn't hoisted, so it can pass on the AsyncStorage object of this file. Without it the
    // new modules could get a storage of their own and find no queue.
    jest.doMock('@react-native-async-storage/async-storage', () => ({
      __esModule: true,
      default: AsyncStorage,
    }));
    // The new client module knows nothing of the company set in the old one, and uploadPicture
    // refuses a proof of a company that isn't signed in.
    require('@/app/backend/client').setCompanyContext(depot.companyId);
    queue = require('./podQueue');
  });
  return queue;
}

test('the cash is dated as it was collected, and names its delivery', async () => {
  setTenantTimezone('Asia/Dubai');
  const { id } = await depot.noteInTransit();
  // Dubai is four hours ahead of UTC, so 21:30 on 1 March is 01:30 on 2 March there. The note
  // keeps the exact moment, while the payment takes the tenant's day, 2026-03-02.
  await enqueue(depot.proof(id), '2026-03-01T21:30:00.000Z');
  expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
  expect(Date.parse((await noteById(id)).cod_collected_at ?? '')).toBe(Date.parse('2026-03-01T21:30:00Z'));
  expect(
    await sql('select payment_date::text, reference_number from payments where delivery_note_id = $1', [id]),
  ).toEqual([{ payment_date: '2026-03-02', reference_number: `COD-${id.slice(0, 8)}` }]);
});

test('of two proofs for one note at once one counts, and the other driver is told', async () => {
  const { id } = await depot.noteInTransit();
  const ends = await Promise.allSettled([submitPOD(depot.proof(id)), submitPOD(depot.proof(id))]);
  // Either of the two may win, so the outcomes are sorted before they are compared.
  expect(ends.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  // The note is closed by now and carries 1500. Another 900 must be refused, not booked on top.
  await expect(submitPOD(depot.proof(id, { codAmount: 900 }))).rejects.toThrow('already recorded');
  expect(await outcomeOf(id)).toEqual(DELIVERED_AND_PAID_ONCE);
});

test('a database that takes no writes for a while refuses no proof', async () => {
  const proof = await proofWithEvidence();
  // Only the commit is refused while reads and uploads go through. The refusal must count as
  // passing, so the proof is queued and not handed back to the driver.
  const restore = refuse('25006', (request) => request === 'POST rpc/commit_writes');
  expect(await submitPOD(proof)).toEqual({ queued: true });
  restore();
  emptyCache();
  await drainPodQueue();
  await expectArrivedOnce(proof.deliveryId);
});

test('a refused proof waits for the driver and holds no other up', async () => {
  const [first, second] = [await proofWithEvidence(), await proofWithEvidence()];
  const { id } = await enqueue(first);
  await enqueue(second);
  // A company's id matches no delivery note, so this proof can't succeed. It shares the first
  // one's photos and has to be enqueued before the cache is emptied.
  const { id: hopeless } = await enqueue({ ...first, deliveryId: depot.companyId });
  emptyCache();
  await sql(`update delivery_notes set status = 'cancelled' where id = $1`, [first.deliveryId]);
  // Refused proofs leave the queue for a list of their own, so they count neither as synced nor as
  // remaining.
  expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
  expect((await podStore.read()).refused.map(({ reason }) => reason)).toEqual([
    expect.stringContaining('closed without this proof'),
    'Delivery note not found',
  ]);

  await sql(`update delivery_notes set status = 'in_transit' where id = $1`, [first.deliveryId]);
  await retryRefusedProof(id);
  await discardRefusedProof(hopeless);
  await expectArrivedOnce(first.deliveryId);
});

test('a proof that was refused after a lost request is taken once the office has opened the delivery again', async () => {
  const proof = await proofWithEvidence();
  const { id } = await enqueue(proof);
  emptyCache();
  const setStatus = (status: string) =>
    sql('update delivery_notes set status = $2 where id = $1', [proof.deliveryId, status]);
  const isCommit = (request: string) => request === 'POST rpc/commit_writes';
  // Cancels the note after completionWrites has read it as in transit and before the commit built
  // on that goes out.
  const { restore } = interfere('before it is sent', isCommit, () => setStatus('cancelled'));
  expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 0 });
  restore();
  await setStatus('in_transit');
  await retryRefusedProof(id);
  await expectArrivedOnce(proof.deliveryId);
});

test('cash that was recorded alone, without an answer, keeps no proof from a delivery that is opened again', async () => {
  const proof = await proofWithEvidence();
  await enqueue(proof);
  emptyCache();
  const setStatus = (status: string) =>
    sql('update delivery_notes set status = $2 where id = $1', [proof.deliveryId, status]);
  await setStatus('cancelled');
  // Raised only for commits, as the path is tested first. The later ones are carried out but lose
  // their answer, so the cash is booked while the phone still holds it as unsent.
  let commits = 0;
  // The first one asks whether the proof has landed.
  meet(
    (send) => send().then(lost),
    (request) => request.endsWith('/commit_writes') && ++commits > 1,
  );
  expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 1 });
  online();
  // The cash alone went out under a key derived from the proof's. The proof's own key is therefore
  // still unused, and the completion can be carried out now.
  await setStatus('in_transit');
  await drainPodQueue();
  await expectArrivedOnce(proof.deliveryId);
});

test('a proof whose pictures are not taken for now holds no other up', async () => {
  await enqueue(await proofWithEvidence());
  await enqueue(depot.proof((await depot.noteInTransit()).id));
  meet(answering(500), (request) => request.startsWith('PUT'));
  expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 1 });
});

test('a refusal while the driver waits is thrown and leaves nothing; a busy server is no refusal', async () => {
  const proof = await proofWithEvidence();
  // Fails the pattern check in keepPictures, before any picture is copied.
  await expect(submitPOD({ ...proof, signatureDataUrl: 'scribble' })).rejects.toThrow(
    'Invalid signature data',
  );
  // uploadPicture passes a status on as RequestFailed, and 403 counts as a refusal. The copies are
  // removed again, but the driver's originals stay for another try.
  meet(answering(403), (request) => request.startsWith('PUT'));
  await expect(submitPOD(proof)).rejects.toThrow(/^The signature or a photo was not accepted.*403/);
  expect(await podStore.read()).toEqual({ queue: [], refused: [] });
  expect([...mockFiles.keys()]).toEqual(['cache/1.jpg', 'cache/2.jpg']);
  meet(answering(429));
  expect(await submitPOD(proof)).toEqual({ queued: true });
});

test('a proof that could not be stored is not called queued', async () => {
  const proof = await proofWithEvidence();
  meet(lost);
  // Sending fails and storing fails too. Answering `queued` would make the driver believe in a
  // proof that exists nowhere, so the storage error is thrown and the copies are deleted.
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('Row too big'));
  await expect(submitPOD(proof)).rejects.toThrow('Row too big');
  expect([...mockFiles.keys()]).toEqual(['cache/1.jpg', 'cache/2.jpg']);
});

test('a proof is sent without a photo that was lost, and only under its own company', async () => {
  const proof = await proofWithEvidence();
  const { photoLocalUris } = await enqueue(proof);
  mockFiles.delete(photoLocalUris[0] ?? '');
  // Opening a second depot signs in another company, while `depot` still names the first. The
  // waiting proof is neither sent nor counted until its own company is back.
  await openDepot();
  expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 0 });
  setCompanyContext(depot.companyId);
  expect(await getPendingPodCount()).toBe(1);
  await drainPodQueue();
  expect(await evidenceOf(proof.deliveryId)).toEqual([SIGNATURE, 'room']);
});

test('what was marked at the door is final once the delivery is completed', async () => {
  const note = await depot.noteInTransit();
  const [line] = await sql<{ id: string }>('select id from delivery_note_items where delivery_note_id = $1', [
    note.id,
  ]);
  const mark = (quantity: number) => writeDeliveredQuantity(note, line?.id ?? '', quantity);
  await mark(1);
  expect(await submitPOD(depot.proof(note.id))).toEqual({ queued: false, status: 'delivered' });
  // Completion has settled the quantities, so a late mark must fail instead of changing what was
  // delivered.
  await expect(mark(1)).rejects.toThrow(ChangedMeanwhile);
  expect(await outcomeOf(note.id)).toEqual(DELIVERED_AND_PAID_ONCE);
});

test('a part delivery without cash moves only what was brought', async () => {
  const { id } = await depot.noteInTransit();
  const [line] = await sql<{ id: string }>('select id from delivery_note_items where delivery_note_id = $1', [
    id,
  ]);
  const bringing = (qtyDelivered: number) =>
    submitPOD(
      depot.proof(id, {
        codCollected: false,
        partialDelivery: true,
        items: [{ itemId: line?.id ?? '', qtyDelivered }],
      }),
    );
  // Three were ordered, so four are refused and nothing is left behind. The same note then takes
  // two, which makes it partial.
  await expect(bringing(4)).rejects.toThrow('do not fit');
  expect(await bringing(2)).toEqual({ queued: false, status: 'partial' });
  expect(await outcomeOf(id)).toMatchObject({
    delivered: 2,
    order_status: 'partial_delivery',
    collected: null,
    payments: 0,
  });
});

const notesToAssign = async () =>
  (await fetchAssignableDeliveries(depot.companyId)).flatMap((note) =>
    canAssign(note.status) ? note.id : [],
  );

test.each(['failed', 'ready', 'in_transit'])(
  'what was handed over at the door counts, whole and once, although it is %s with another driver meanwhile',
  async (status) => {
    const proof = await proofWithEvidence();
    await enqueue(proof);
    emptyCache();
    // The start lies a second ahead, later than the moment the cash was taken. By that resumption
    // tells another driver's start from the one the proof belongs to. 'failed' is let through by
    // name and 'ready' by canAssign.
    await sql(
      `update delivery_notes set status = $2, driver_id = $3, started_at = now() + interval '1 s' where id = $1`,
      [proof.deliveryId, status, depot.otherDriverId],
    );
    expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
    await expectArrivedOnce(proof.deliveryId);
    // resumption writes the proof's driver back on the note, so the 1500 is asked from the one who
    // took it.
    expect(await fetchUnsettledDrivers(depot.companyId)).toMatchObject([
      { driver_id: depot.driverId, total_unsettled: 1500 },
    ]);
    // Nobody is sent out with the same goods again.
    expect(await notesToAssign()).toEqual([]);
  },
);

test('cash of a delivery that the office completes for its driver is still asked from him', async () => {
  const { id } = await depot.noteInTransit();
  // This start comes before the cash is taken, so resumption adds no writes and the note keeps its
  // driver, although the cashier is the one who completes it.
  await sql('update delivery_notes set started_at = now() where id = $1', [id]);
  await submitPOD(depot.proof(id, { driverId: depot.cashierId }));
  expect(await fetchUnsettledDrivers(depot.companyId)).toMatchObject([{ driver_id: depot.driverId }]);
});

test('goods that went out again after a failure report are not delivered twice', async () => {
  const { id, sales_order_id } = await depot.noteInTransit();
  await enqueue(depot.proof(id));
  await sql(`update delivery_notes set status = 'failed' where id = $1`, [id]);
  // The failure report has left the goods assignable under another note, which now goes out in
  // place of the first.
  const [again = ''] = await notesToAssign();
  await sql(`update delivery_notes set status = 'in_transit' where id = $1`, [again]);
  await submitPOD(depot.proof(again, { driverId: depot.otherDriverId, codCollected: false }));
  // The second note has brought all 3, so 3 - 3 = 0 are still owed and the first proof's 3 don't
  // fit. It is refused, but its cash is recorded alone and the quantity stays 3 instead of 6.
  await drainPodQueue();
  expect((await podStore.read()).refused).toMatchObject([{ deliveryId: id, codCollected: false }]);
  expect(
    await sql('select quantity_delivered from sales_order_items where order_id = $1', [sales_order_id]),
  ).toEqual([{ quantity_delivered: 3 }]);
  expect(await outcomeOf(id)).toMatchObject({ status: 'failed', collected: 1500, payments: 1 });
});

test.each([
  ['open', 'delivered', 3],
  ['marked', 'delivered', 3],
  ['open', 'returned', 0],
])(
  '%s cash for a delivery that the office has called %s meanwhile is booked once, and its proof stays with the driver',
  async (cash, status, delivered) => {
    const proof = await proofWithEvidence();
    await enqueue(proof);
    emptyCache();
    if (status === 'returned')
      await sql('update delivery_notes set status = $2 where id = $1', [proof.deliveryId, status]);
    else
      await completeDelivery({
        delivery_id: proof.deliveryId,
        company_id: depot.companyId,
        driver_id: depot.otherDriverId,
        receiver_name: 'Omar',
        partial_delivery: false,
      });
    // A backend may mark the cash with the delivery, and pay no invoice.
    if (cash === 'marked')
      await sql(
        'update delivery_notes set cod_collected = true, cod_collected_amount = cod_amount, cod_collected_by = driver_id where id = $1',
        [proof.deliveryId],
      );
    expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 0 });
    const [first] = (await podStore.read()).refused;
    expect(first?.reason).toContain('The cash is recorded');
    // The cash is already booked, so this try goes without it. It is refused again and must not
    // add a second payment.
    await retryRefusedProof(first?.id ?? '');
    expect(await outcomeOf(proof.deliveryId)).toMatchObject({
      status,
      delivered,
      collected: 1500,
      payments: 1,
    });
    expect(await fetchUnsettledDrivers(depot.companyId)).toMatchObject([
      { driver_id: depot.driverId, total_unsettled: 1500 },
    ]);
    const [kept] = (await podStore.read()).refused;
    expect(kept).toMatchObject({ codCollected: false });
    // The signature and two photos: a refused proof keeps its copies until the driver discards it.
    expect(mockFiles.size).toBe(3);
    await discardRefusedProof(kept?.id ?? '');
    expect(mockFiles.size).toBe(0);
  },
);

test('a delivery that the office has taken back, with its payment, is paid anew', async () => {
  const { id, invoice_id, sales_order_id } = await depot.noteInTransit();
  await submitPOD(depot.proof(id));
  // Undoes by hand what the first proof did: payment, note, quantities and invoice. If one were
  // left, the new proof would meet goods or cash that still count as settled.
  await sql(`update payments set status = 'cancelled' where invoice_id = $1`, [invoice_id]);
  await sql(`update delivery_notes set status = 'in_transit', cod_collected = false where id = $1`, [id]);
  await sql('update sales_order_items set quantity_delivered = 0 where order_id = $1', [sales_order_id]);
  await sql(`update invoices set paid_amount = 0, status = 'unpaid' where id = $1`, [invoice_id]);
  await submitPOD(depot.proof(id));
  // The cancelled payment still counts among the two, but the invoice shows just the new 1500.
  expect(await outcomeOf(id)).toMatchObject({ collected: 1500, paid: 1500, payments: 2 });
});

test('a payment that is refused leaves the delivery standing, with the cash marked on the note', async () => {
  const { id } = await depot.noteInTransit();
  // `not valid` spares the rows already in the table, while new ones are checked: 1500 < 1500 is
  // false, so this payment is refused.
  await sql('alter table payments add constraint too_much check (amount < 1500) not valid');
  expect(await submitPOD(depot.proof(id))).toEqual({ queued: false, status: 'delivered' });
  expect(await outcomeOf(id)).toMatchObject({ status: 'delivered', collected: 1500, payments: 0 });
  // The table outlives the test, and the constraint would refuse later payments of 1500.
  await sql('alter table payments drop constraint too_much');
});

// The last two take something away from the backend.
test('a backend whose payments know no delivery note is paid too', async () => {
  const { id, invoice_id } = await depot.noteInTransit();
  await sql(
    'alter table payments drop is_cod_payment, drop collected_by_driver, drop delivery_note_id cascade',
  );
  meet(lost, (request, index) => index === 1 && request.endsWith('/commit_writes'));
  expect(await submitPOD(depot.proof(id))).toMatchObject({ queued: false });
  expect(await sql('select amount from payments where invoice_id = $1', [invoice_id])).toEqual([
    { amount: 1500 },
  ]);
});

test('while the backend does not say that it has completed a delivery, that is open and its cash in no book', async () => {
  const { id } = await depot.noteInTransit();
  online();
  // An answer without `success` doesn't count as a completion. The whole commit has to fall with
  // it, so the cash isn't booked either.
  await answerWith('complete_delivery_note', '{}');
  await expect(submitPOD(depot.proof(id))).rejects.toThrow('complete_delivery_note returned no result');
  expect(await outcomeOf(id)).toMatchObject({ status: 'in_transit', collected: null, payments: 0 });
});
