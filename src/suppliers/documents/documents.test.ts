/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork, hurryRetries } from '@backend/testing/network';
import { getDocumentDownloadUrl } from '@/app/backend/files/uploads';
import { newId } from '@/app/backend/ids';
import { shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { openPurchasing } from '../testRows';
import { documentProblem, expiryOf, NEW_DOCUMENT, sizeText } from './documentRules';
import {
  deleteSupplierDocument,
  fetchExpiringDocuments,
  fetchSupplierDocuments,
  verifySupplierDocument,
} from './documents';
import { fileDocument } from './fileDocument';

// A file holds its own address.
jest.mock('@/platform/files/readFile', () => ({
  // Only the address 'gone' fails to read, and it fails before there are bytes to upload.
  readFile: async (address: string) => {
    if (address === 'gone') throw new Error('No such file');
    return new TextEncoder().encode(address);
  },
}));

/**
 * The name holds a parent path, Arabic letters, a space, a '#' and an ending that disagrees with
 * the MIME type, so a test passes only if neither the storage key nor the served type depends on
 * it.
 */
const scan = (address: string) => ({ address, name: '../رخصة #1.bin', size: 5, mimeType: 'application/pdf' });

/**
 * Asks for a download link by storage key, which is the part of the stored URL from 'documents/'
 * on, then returns the served type and body. The body is the address given to `scan`, so it tells
 * which file the link leads to.
 */
async function download(fileUrl: string) {
  const answer = await fetch(await getDocumentDownloadUrl(fileUrl.slice(fileUrl.indexOf('documents/'))));
  return [answer.headers.get('content-type'), await answer.text()];
}

test('files of one name are stored apart, with their type, and a second try makes no second row', async () => {
  const { teak } = await openPurchasing();
  hurryRetries();
  const first = await fileDocument(teak, newId(), scan('first'), NEW_DOCUMENT);
  // Both attempts share this id; a fresh one for the second attempt would make it a separate
  // document.
  const id = newId();
  // The filter accepts every request, so the first attempt has to reject as a whole. The network
  // is restored before the second, which would otherwise be cut too.
  const network = cutNetwork('before its answer arrives', () => true);
  await expect(fileDocument(teak, id, scan('second'), NEW_DOCUMENT)).rejects.toThrow();
  network.restore();
  const second = await fileDocument(teak, id, scan('second'), { ...NEW_DOCUMENT, name: 'Licence' });
  // `toMatchObject` also compares the length of an array, so a row left by the failed attempt
  // would fail here. Both have the same type, so the newer one comes first.
  expect(await fetchSupplierDocuments(teak)).toMatchObject([
    { name: 'Licence', expiry_date: null, is_verified: false },
    { name: '../رخصة #1.bin' },
  ]);
  expect(await download(first.file_url)).toEqual(['application/pdf', 'first']);
  expect(await download(second.file_url)).toEqual(['application/pdf', 'second']);
});

test('a failed upload leaves no row', async () => {
  const { teak } = await openPurchasing();
  await expect(fileDocument(teak, newId(), scan('gone'), NEW_DOCUMENT)).rejects.toThrow('No such file');
  expect(await fetchSupplierDocuments(teak)).toEqual([]);
});

test("what runs out is listed soonest first, without deleted papers or another company's", async () => {
  // Each paper is named after its days from today, so the expected list shows the order directly;
  // `null` files one without a date.
  const add = (supplier: string, days: number | null) =>
    fileDocument(supplier, newId(), scan('paper'), {
      ...NEW_DOCUMENT,
      name: `${days}`,
      expiry_date: days === null ? '' : shiftIsoDate(tenantToday(), days),
    });
  // Filed for the first company. With 1 day left it would appear between -3 and 30 if the query
  // did not filter by company.
  await add((await openPurchasing()).teak, 1);
  const { teak, user } = await openPurchasing();
  // 30 is the last day inside the default window and 31 the first outside it. The first two
  // results are the papers due in 30 and in 2 days.
  const [due, deleted] = await Promise.all([
    add(teak, 30),
    add(teak, 2),
    add(teak, -3),
    add(teak, 31),
    add(teak, null),
  ]);
  await deleteSupplierDocument(deleted.id);
  await verifySupplierDocument(due.id);
  expect(await fetchExpiringDocuments()).toMatchObject([
    { name: '-3', is_verified: false, supplier: { name: 'Teak House' } },
    { name: '30', is_verified: true, verified_by: user },
  ]);
});

test('a document holds through its last day, and warns for thirty days before', () => {
  // Seen from 1 March: yesterday, today, 30 days ahead and 31 days ahead.
  const dates = ['2026-02-28', '2026-03-01', '2026-03-31', '2026-04-01'];
  expect(dates.map((date) => expiryOf(date, '2026-03-01'))).toEqual(['expired', 'soon', 'soon', 'later']);
});

test('only a real day is taken as a date', () => {
  // Only the first two pass: the date is optional, and spaces around it are ignored. 2027 is no
  // leap year, so its 29 February is refused.
  const typed = ['', ' 2028-02-29 ', '2027-02-29', '01/02/2027', 'tomorrow'];
  expect(typed.filter((expiry_date) => !documentProblem({ ...NEW_DOCUMENT, expiry_date }))).toEqual(
    typed.slice(0, 2),
  );
});

test('sizes change their unit at 1,024', () => {
  expect([null, 1023, 1024, 1_048_576].map(sizeText)).toEqual(['—', '1023 B', '1.0 KB', '1.0 MB']);
});
