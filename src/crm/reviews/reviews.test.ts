/** @jest-environment ./backend/testing/environment.ts */

import { cutNetwork, hurryRetries, loseFrom } from '@backend/testing/network';
import { Linking } from 'react-native';
import { newId } from '@/app/backend/ids';
import { showAlert } from '@/ui/asking/alerts';
import { aCompany } from '../testRows';
import { askOnWhatsapp } from './askOnWhatsapp';
import { fetchReviewSummary, recordReview, requestReview } from './reviews';

// Alerts are replaced by a mock, so a test can read their texts and press their buttons.
jest.mock('@/ui/asking/alerts', () => ({ showAlert: jest.fn() }));
// Stands in for the whole of react-native with the one thing needed here. `openURL` succeeds
// unless a test makes it reject.
jest.mock('react-native', () => ({ Linking: { openURL: jest.fn(async () => {}) } }));

beforeAll(hurryRetries);

// Walks one request through a lost answer, a corrected retry, and then the replies that must be
// refused.
test('a request is answered once, also when the answer of the save is lost', async () => {
  const { companyId, add } = await aCompany();
  const [customerId, interactionId] = [await add('customers', { name: 'Noor' }), newId()];
  await requestReview(companyId, customerId, 'whatsapp', interactionId);
  expect((await fetchReviewSummary(companyId)).totals).toMatchObject({ requested: 1, given: 0 });

  const reply = { companyId, customerId, interactionId, rating: 4, text: ' Fine ' };
  // The save goes out but its answer never arrives, so the caller sees a failure and cannot tell
  // whether the row was changed.
  const restore = loseFrom('POST rpc/commit_writes');
  await expect(recordReview({ ...reply, rating: 5 })).rejects.toThrow('No answer');
  restore();
  // The stars are put right, and then the reply stands.
  await recordReview(reply);
  // Once a reply is known to be stored, another with different stars is refused and the 4 stays.
  await expect(recordReview({ ...reply, rating: 1 })).rejects.toThrow('already been recorded');
  // An id that matches no request keeps the backend's own code, and is not reported as a reply
  // that exists already.
  await expect(recordReview({ ...reply, interactionId: newId() })).rejects.toMatchObject({
    code: 'PGRST116',
  });
  // Six stars are refused by the range check, before anything is sent.
  await expect(recordReview({ companyId, customerId, rating: 6 })).rejects.toThrow('between 1 and 5');
  expect(await fetchReviewSummary(companyId)).toMatchObject({
    requested: [],
    given: [{ customer_name: 'Noor', review_rating: 4, review_text: 'Fine' }],
  });
});

test('a request whose answer column is empty is open, and takes one reply', async () => {
  const { companyId, add } = await aCompany();
  const customer_id = await add('customers', { name: 'Noor' });
  // `review_given` is left out on purpose: a request is open when the column is empty, not just
  // when it is false.
  await add('customer_interactions', { customer_id, review_requested: true });
  const { requested, totals } = await fetchReviewSummary(companyId);
  expect([requested.length, totals.requested]).toEqual([1, 1]);

  // The fallback `{}` keeps the destructuring from throwing on an empty list. The empty
  // `review_given` is passed on as read, because it must match what the row holds.
  const [{ id: interactionId, review_given } = {}] = requested;
  const reply = { companyId, customerId: customer_id, interactionId, review_given };
  await recordReview({ ...reply, rating: 4 });
  await expect(recordReview({ ...reply, rating: 1 })).rejects.toThrow('already been recorded');
});

test('the totals count every rated review, beyond one answer of the backend', async () => {
  const { companyId, add } = await aCompany();
  const customer_id = await add('customers', { name: 'Noor' });
  // 1002 rows, of which the last has no rating and must not count. With the 2 recorded below there
  // are 1002 rated reviews: 1000 + 1 + 1.
  const ratings = [...Array(1000).fill(5), 3, null];
  await add(
    'customer_interactions',
    ...ratings.map((review_rating) => ({ customer_id, review_given: true, review_rating })),
  );
  await recordReview({ companyId, customerId: customer_id, rating: 2 });
  const { given, totals, averageRating } = await fetchReviewSummary(companyId);
  expect(totals).toEqual({ given: 1002, requested: 0, positive: 1000, neutral: 1, negative: 1 });
  // The list stops at 50 while the average covers them all: 1000 × 5 + 3 + 2 = 5005 stars over
  // 1002 reviews.
  expect([given.length, averageRating]).toEqual([50, 5005 / 1002]);
});

test('a number that could not be read is told from one that is too short', async () => {
  const { companyId, add } = await aCompany();
  // The empty WhatsApp number makes the code fall back to `phone`, whose digits are 9715055501.
  const reachable = await add('customers', { name: 'Noor', whatsapp_number: '', phone: '+971 50 555 01' });
  const network = cutNetwork('before it is sent', () => true);
  // The network is restored even if the call rejects, as the next step has to add a customer.
  await askOnWhatsapp(companyId, reachable).finally(network.restore);
  await askOnWhatsapp(companyId, await add('customers', { name: 'Ali', phone: '505550111' }));
  // Rejects once, so the first attempt to open the chat fails and the retry gets through.
  jest.mocked(Linking.openURL).mockRejectedValueOnce(new Error('Blocked'));
  await askOnWhatsapp(companyId, reachable, 'Oak & Co');
  // The third argument of the last alert holds its buttons, and the second of them tries again.
  const [, tryAgain] = jest.mocked(showAlert).mock.lastCall?.[2] ?? [];
  tryAgain?.onPress?.();
  expect(jest.mocked(showAlert).mock.calls.map(([, message]) => message)).toEqual([
    expect.stringContaining('could not be read'),
    expect.stringContaining('no usable phone number'),
    expect.stringContaining('could not be opened'),
  ]);
  // A browser may open a window only right after the press: no request comes between.
  const chat = [expect.stringMatching(/phone=9715055501&text=.*Oak%20%26%20Co/)];
  // The press above is not awaited, so the second call is here just because `openURL` runs within
  // the press itself.
  expect(jest.mocked(Linking.openURL).mock.calls).toEqual([chat, chat]);
});
