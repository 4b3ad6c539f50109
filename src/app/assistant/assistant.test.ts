/**
 * @jest-environment ./backend/testing/environment.ts
 * @jest-environment-options {"demo": true}
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { cognitoSignIn, cognitoSignOut } from '../signin/identity';
import {
  fetchMyAuthority,
  fetchMyMission,
  fetchMyWidgets,
  getNextBestActions,
  listFeedComments,
} from './assistant';
import { CopilotHttpError, isOfflineError } from './assistantRequest';

const PASSWORD = 'Showroom1!';
// Puts the real `fetch` back, so that a canned answer does not reach the sign-in of the next test.
afterEach(() => jest.restoreAllMocks());

test('only the signed-in employee is answered, out of the own rows', async () => {
  // This has to come before the first sign-in: without a token `ask` throws its own 401 and sends
  // nothing.
  await expect(fetchMyMission()).rejects.toMatchObject({ status: 401, code: 'not_signed_in' });

  await cognitoSignIn('khalid@oasis.example', PASSWORD);
  const mission = await fetchMyMission();
  // What is expected comes straight from the table. Both lists of ids are sorted before they are
  // compared, since the mission is ordered by rank and this query by nothing.
  const waiting = await sql<{ id: string }>(
    `select id from approval_steps where status = 'pending' and $1 = any(assigned_to)`,
    [demoId('user:khalid')],
  );
  const approvals = mission.work_items.filter(({ source }) => source === 'approval');
  expect(approvals.length).toBeGreaterThan(1);
  expect(approvals.map(({ source_id }) => source_id).sort()).toEqual(waiting.map(({ id }) => id).sort());
  expect(mission.work_items.some(({ source }) => source === 'task')).toBe(true);
  // Ranks follow the order of the list without gaps: three items carry 1, 2 and 3.
  expect(mission.work_items.map(({ rank }) => rank)).toEqual(mission.work_items.map((_, index) => index + 1));

  // Approving one step behind the service's back must take exactly one item off the next answer's
  // count.
  await sql(`update approval_steps set status = 'approved' where id = $1`, [approvals[0]?.source_id]);
  expect((await fetchMyMission()).counts.work).toBe(mission.counts.work - 1);
  expect(await getNextBestActions(2)).toHaveLength(2);

  const authority = await fetchMyAuthority();
  const allowed = authority.capabilities?.capabilities?.filter(({ resolution }) => resolution?.allowed);
  expect(authority.profile?.responsibilities?.length).toBeGreaterThan(0);
  expect(allowed?.map(({ capability }) => capability)).toContain('decide_approvals');

  // The same call must now answer for the second employee, who has no approvals waiting but does
  // have a sales order.
  await cognitoSignIn('sara@oasis.example', PASSWORD);
  const own = await fetchMyMission();
  expect(own.work_items.filter(({ source }) => source === 'approval')).toEqual([]);
  expect(own.work_items.find(({ linked_entity_type }) => linked_entity_type === 'sales_order')).toMatchObject(
    {
      commercial: { reference: expect.any(String), amount: expect.any(Number) },
    },
  );
  cognitoSignOut();
});

// The first body names its own code and reason. The second is no JSON, so the status becomes the
// code, as the text "500", and there is no reason.
test.each([
  ['{"error":"skill_denied","gate":{"reason":"No authority"}}', 403, 'skill_denied', 'No authority'],
  ['<html>', 500, '500', undefined],
])('a refusal %s keeps its code and reason', async (body, status, code, reason) => {
  await cognitoSignIn('sara@oasis.example', PASSWORD);
  // Each call gets a new `Response`, because a body can be read only once.
  jest.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(body, { status }));
  const refusal = await fetchMyMission().catch((error) => error);
  expect(refusal).toMatchObject({ status, code });
  expect(refusal.gateReason).toBe(reason);
  expect(refusal.message).toBe(`copilot ${status} ${code}${reason ? ` (${reason})` : ''}`);
  expect(isOfflineError(refusal)).toBe(false);
});

test('queries name only what is given, and encode it', async () => {
  await cognitoSignIn('sara@oasis.example', PASSWORD);
  // An empty body with status 200 reads as an empty object, not as a failure.
  const asked = jest.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response(''));
  expect(await fetchMyWidgets()).toEqual({});
  await fetchMyWidgets({ preset: 'week', from: '2026-01-01' });
  await listFeedComments('order', 'a&b/c');
  // The lone `from` is dropped because `to` is missing, `&` and `/` in the id become `%26` and
  // `%2F`, and the limit of 50 is the default.
  expect(asked.mock.calls.map(([url]) => String(url).split('/assistant')[1])).toEqual([
    '/me/widgets',
    '/me/widgets?preset=week',
    '/me/feed/comments?subjectType=order&subjectId=a%26b%2Fc&limit=50',
  ]);
});

test('a lost answer is told from a refusal', () => {
  const offline = [
    'Network request failed',
    'Failed to fetch',
    'fetch failed: Unable to resolve host',
    'Aborted',
    'x timed out after 15000ms',
    'Timeout',
  ];
  expect(offline.map((message) => isOfflineError(new Error(message)))).toEqual(offline.map(() => true));
  // A 504 is an answer, so its code "timed out" does not make it offline, although the same words
  // in a plain `Error` would. A bare text is no error at all.
  expect(isOfflineError(new CopilotHttpError(504, 'timed out'))).toBe(false);
  expect(isOfflineError('network')).toBe(false);
});
