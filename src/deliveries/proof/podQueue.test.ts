/** @jest-environment ./backend/testing/environment.ts */
import { sql } from '@backend/testing/rows';
import AsyncStorage from '@react-native-async-storage/async-storage';
import { setCompanyContext } from '@/app/backend/client';
import { finishOwedWork, refusedWork } from '@/app/backend/once/owedWork';
import { setTenantTimezone } from '@/app/company/tenantClock';
import { writeDeliveredQuantity } from '../stops/noteLines';
import { DELIVERED_AND_PAID_ONCE, type Depot, noteById, openDepot, outcomeOf } from '../testRows';
import { completeDelivery } from './completeDelivery';
import {
  discardRefusedProof,
  drainPodQueue,
  enqueue,
  finishProof,
  getPendingPodCount,
  retryRefusedProof,
  submitPOD,
} from './podQueue';
import { podStore } from './podStore';

/** The phone's files, with their content. */
const mockFiles = new Map<string, string>();
jest.mock('@/platform/files/readFile', () => ({
  readFile: async (file: string) => new TextEncoder().encode(mockFiles.get(file)),
}));
jest.mock('@/platform/files/deleteFile', () => ({
  deleteFile: async (file: string) => mockFiles.delete(file),
}));
jest.mock('@/platform/files/keptFiles', () => ({
  fileExists: async (file: string) => mockFiles.has(file),
  keepFile: async (source: string) => {
    const kept = `kept:${Math.random().toString(36).slice(2)}.png`;
    mockFiles.set(kept, mockFiles.get(source) ?? source);
    return kept;
  },
}));

const SIGNATURE = 'data:image/png;base64,c2lnbmVk';
const realFetch = globalThis.fetch;
let depot: Depot;

beforeEach(async () => {
  depot = await openDepot();
  await AsyncStorage.clear();
  mockFiles.clear();
});
afterEach(() => {
  globalThis.fetch = realFetch;
});

type Fault = (send: () => Promise<Response>) => Promise<Response>;
const lost = () => Promise.reject(new TypeError('Network request failed'));
const answering = (status: number) => async () => new Response('<html>No</html>', { status });

/** The chosen requests of the app meet the fault. Answers the requests made. */
function meet(fault: Fault, isChosen: (request: string, index: number) => boolean = () => true) {
  const requests: string[] = [];
  globalThis.fetch = (input, init) => {
    const send = () => realFetch(input, init);
    const request = `${init?.method} ${new URL(String(input)).pathname}`;
    if (request.endsWith('/testing')) return send();
    return isChosen(request, requests.push(request) - 1) ? fault(send) : send();
  };
  return requests;
}
const online = () => meet(lost, () => false);

async function proofWithEvidence() {
  const { id } = await depot.noteInTransit();
  mockFiles.set('cache/1.jpg', 'door').set('cache/2.jpg', 'room');
  return depot.proof(id, { signatureDataUrl: SIGNATURE, photoLocalUris: ['cache/1.jpg', 'cache/2.jpg'] });
}

const emptyCache = () => mockFiles.delete('cache/1.jpg') && mockFiles.delete('cache/2.jpg');

async function evidenceOf(noteId: string) {
  const { signature_url, photo_urls } = await noteById(noteId);
  return Promise.all(
    [signature_url, ...(photo_urls ?? [])].map(async (url) => url && (await realFetch(url)).text()),
  );
}

async function expectArrivedOnce(noteId: string) {
  expect(await outcomeOf(noteId)).toEqual(DELIVERED_AND_PAID_ONCE);
  expect(await evidenceOf(noteId)).toEqual([SIGNATURE, 'door', 'room']);
  expect(await podStore.read()).toEqual({ queue: [], refused: [] });
  expect([...mockFiles.keys()]).toEqual([]);
}

/** Three uploads of two requests each, the completion, and four for the cash. */
const REQUESTS = 11;

test('a proof that meets no fault is sent at once', async () => {
  const proof = await proofWithEvidence();
  const requests = online();
  expect(await submitPOD(proof)).toEqual({ queued: false, status: 'delivered' });
  expect(requests).toHaveLength(REQUESTS);
  emptyCache();
  await expectArrivedOnce(proof.deliveryId);
});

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
      for (let broken = 0; broken < REQUESTS; broken++) {
        const proof = await proofWithEvidence();
        meet(fault, (_request, index) => index === broken || (lasts && index > broken));
        await submitPOD(proof);
        emptyCache();
        online();
        while ((await drainPodQueue()).remaining);
        await expectArrivedOnce(proof.deliveryId);
      }
    },
    90_000,
  );
});

test.each(['before', 'after'])(
  'an app that ends %s any request of a drain finishes at its next start',
  async (when) => {
    for (let last = 0; last < REQUESTS; last++) {
      const proof = await proofWithEvidence();
      await enqueue(proof);
      emptyCache();
      await new Promise<void>((ended) => {
        const hang: Fault = async (send) => {
          if (when === 'after') await send();
          ended();
          return new Promise(() => {});
        };
        meet(hang, (_request, index) => index === last);
        void startApp().drainPodQueue();
      });
      online();
      await startApp().drainPodQueue();
      await expectArrivedOnce(proof.deliveryId);
    }
  },
);

test('an app that ends while it looks for its position has the proof, and one that finds it sends it along', async () => {
  const [first, second] = [await proofWithEvidence(), await proofWithEvidence()];
  void startApp().submitPOD(first, new Promise(() => {}));
  while (!(await podStore.read()).queue.length) await new Promise((resolve) => setTimeout(resolve));
  emptyCache();
  await startApp().drainPodQueue();
  await expectArrivedOnce(first.deliveryId);

  meet(lost);
  await submitPOD(second, Promise.resolve({ latitude: 25.1, longitude: 55.2 }));
  online();
  await drainPodQueue();
  expect(await noteById(second.deliveryId)).toMatchObject({
    delivery_location_lat: 25.1,
    delivery_location_lng: 55.2,
  });
});

/** The app's modules anew, over the same storage and files. */
function startApp() {
  let queue = { drainPodQueue, submitPOD };
  jest.isolateModules(() => {
    jest.doMock('@react-native-async-storage/async-storage', () => ({
      __esModule: true,
      default: AsyncStorage,
    }));
    require('@/app/backend/client').setCompanyContext(depot.companyId);
    queue = require('./podQueue');
  });
  return queue;
}

test('where only the cash failed that alone is repeated, dated as it was collected', async () => {
  setTenantTimezone('Asia/Dubai');
  const proof = await proofWithEvidence();
  await enqueue(proof, '2026-03-01T21:30:00.000Z');
  meet(lost, (request) => request.endsWith('/payments'));
  expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 1 });
  const requests = online();
  expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
  expect(requests.filter((request) => /rpc|presign/.test(request))).toEqual([]);
  expect(Date.parse((await noteById(proof.deliveryId)).cod_collected_at ?? '')).toBe(
    Date.parse('2026-03-01T21:30:00Z'),
  );
  expect(
    await sql('select payment_date::text, reference_number from payments where delivery_note_id = $1', [
      proof.deliveryId,
    ]),
  ).toEqual([{ payment_date: '2026-03-02', reference_number: `COD-${proof.deliveryId.slice(0, 8)}` }]);
});

test('one proof sent twice at once pays once; other money for the same note is not passed over', async () => {
  const { id } = await depot.noteInTransit();
  await Promise.all([submitPOD(depot.proof(id)), submitPOD(depot.proof(id))]);
  await submitPOD(depot.proof(id, { codAmount: 900 }));
  expect(await outcomeOf(id)).toEqual(DELIVERED_AND_PAID_ONCE);
  expect((await podStore.read()).refused).toMatchObject([
    { codAmount: 900, reason: expect.stringContaining('1,500.00') },
  ]);
});

test('a refused proof waits for the driver and holds no other up', async () => {
  const [first, second] = [await proofWithEvidence(), await proofWithEvidence()];
  const { id } = await enqueue(first);
  await enqueue(second);
  const { id: hopeless } = await enqueue({ ...first, deliveryId: depot.companyId });
  emptyCache();
  await sql(`update delivery_notes set status = 'cancelled' where id = $1`, [first.deliveryId]);
  expect(await drainPodQueue()).toEqual({ synced: 1, remaining: 0 });
  expect((await podStore.read()).refused.map(({ reason }) => reason)).toEqual([
    'This delivery was cancelled',
    'Delivery note not found',
  ]);

  await sql(`update delivery_notes set status = 'in_transit' where id = $1`, [first.deliveryId]);
  await retryRefusedProof(id);
  await discardRefusedProof(hopeless);
  await expectArrivedOnce(first.deliveryId);
});

test('a refusal while the driver waits is thrown and leaves nothing; a busy server is no refusal', async () => {
  const proof = await proofWithEvidence();
  await expect(submitPOD({ ...proof, signatureDataUrl: 'scribble' })).rejects.toThrow(
    'Invalid signature data',
  );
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
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('Row too big'));
  await expect(submitPOD(proof)).rejects.toThrow('Row too big');
  expect([...mockFiles.keys()]).toEqual(['cache/1.jpg', 'cache/2.jpg']);
});

test('an entry of an earlier version is sent without its lost photo, and only under its own company', async () => {
  const proof = await proofWithEvidence();
  mockFiles.delete('cache/1.jpg');
  const entry = { ...proof, id: 'pod_1', queuedAt: '2026-01-01T00:00:00.000Z', attempts: 0 };
  await AsyncStorage.setItem('delivery.podQueue.v1', JSON.stringify({ queue: [entry] }));
  await openDepot();
  expect(await drainPodQueue()).toEqual({ synced: 0, remaining: 0 });
  setCompanyContext(depot.companyId);
  expect(await getPendingPodCount()).toBe(1);
  await drainPodQueue();
  expect(await evidenceOf(proof.deliveryId)).toEqual([SIGNATURE, 'room']);
});

test('what was marked at the door holds where a proof names no quantities, and then is final', async () => {
  const { id } = await depot.noteInTransit();
  const [line] = await sql<{ id: string }>('select id from delivery_note_items where delivery_note_id = $1', [
    id,
  ]);
  const mark = (quantity: number) => writeDeliveredQuantity(id, line?.id ?? '', quantity);
  await mark(1);
  expect(await submitPOD(depot.proof(id))).toEqual({ queued: false, status: 'partial' });
  for (const status of ['partial', 'failed']) {
    await sql('update delivery_notes set status = $2 where id = $1', [id, status]);
    await expect(mark(3)).rejects.toThrow('can no longer be changed');
  }
  expect(await outcomeOf(id)).toMatchObject({ delivered: 1, order_status: 'partial_delivery' });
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
  await expect(bringing(4)).rejects.toThrow('do not fit');
  expect(await bringing(2)).toEqual({ queued: false, status: 'partial' });
  expect(await outcomeOf(id)).toMatchObject({
    delivered: 2,
    order_status: 'partial_delivery',
    collected: null,
    payments: 0,
  });
});

describe('where a colleague has completed the note with another proof', () => {
  const colleagueCompletes = (delivery_id: string) =>
    completeDelivery({
      delivery_id,
      company_id: depot.companyId,
      driver_id: depot.otherDriverId,
      receiver_name: 'Noor',
      partial_delivery: false,
    });
  const kept = async () => (await podStore.read()).refused[0];
  const NOT_PAID = { delivered: 3, collected: null, payments: 0 };

  test.each([
    ['what the driver has in hand is recorded', true, DELIVERED_AND_PAID_ONCE],
    ['a payment that the form presumed waits for his word', false, NOT_PAID],
  ])('%s, and he keeps his proof', async (_, isCashInHand, outcome) => {
    const proof = { ...(await proofWithEvidence()), isCashInHand };
    meet(lost);
    expect(await submitPOD(proof)).toEqual({ queued: true });
    emptyCache();
    online();
    await colleagueCompletes(proof.deliveryId);

    await finishOwedWork({ proof: finishProof });
    expect(await outcomeOf(proof.deliveryId)).toMatchObject(outcome);
    expect(await evidenceOf(proof.deliveryId)).toEqual([null]);
    expect(mockFiles.size).toBe(3);
    expect(await refusedWork()).toMatchObject([{ refusal: expect.stringContaining('another proof') }]);

    await retryRefusedProof((await kept())?.id ?? '');
    expect(await outcomeOf(proof.deliveryId)).toEqual(DELIVERED_AND_PAID_ONCE);
    expect(await kept()).toMatchObject({ isCashRecorded: true });
    await discardRefusedProof((await kept())?.id ?? '');
    expect(mockFiles.size).toBe(0);
  });

  test('cash for a delivery that was reported as failed, and its order called delivered, is recorded', async () => {
    const { id, sales_order_id } = await depot.noteInTransit();
    await enqueue(depot.proof(id));
    await sql(`update delivery_notes set status = 'failed' where id = $1`, [id]);
    await sql(`update sales_orders set status = 'delivered' where id = $1`, [sales_order_id]);
    await drainPodQueue();
    expect(await kept()).toMatchObject({ reason: expect.stringContaining('delivered since') });
    await retryRefusedProof((await kept())?.id ?? '');
    expect(await outcomeOf(id)).toEqual({ ...DELIVERED_AND_PAID_ONCE, status: 'failed' });
  });

  test('a driver who waits for the answer is told', async () => {
    const proof = await proofWithEvidence();
    await colleagueCompletes(proof.deliveryId);
    expect(await submitPOD(proof)).toMatchObject({
      status: 'delivered',
      refusal: expect.stringContaining('another proof'),
    });
    expect(await kept()).toMatchObject({ deliveryId: proof.deliveryId });
    expect(await refusedWork()).toEqual([]);
  });
});

// Last, since it takes columns away.
test('a backend whose payments know no delivery note is paid once too', async () => {
  const { id, invoice_id } = await depot.noteInTransit();
  await sql(
    'alter table payments drop is_cod_payment, drop collected_by_driver, drop delivery_note_id cascade',
  );
  for (const _ of [1, 2]) expect(await submitPOD(depot.proof(id))).toMatchObject({ queued: false });
  expect(await sql('select amount from payments where invoice_id = $1', [invoice_id])).toEqual([
    { amount: 1500 },
  ]);
  expect((await podStore.read()).refused).toEqual([]);
});
