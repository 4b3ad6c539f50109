/** @jest-environment ./backend/testing/environment.ts */
import { cutNetwork } from '@backend/testing/network';
import { insert, sql } from '@backend/testing/rows';
import { openTestCompany, type TestCompany } from '../testRows';
import { findMyWorkerProfile, resolutionOf } from './myWorker';

let at: TestCompany;
// New ids for each test keep its rows apart from those of earlier tests, even when addresses
// repeat.
beforeEach(async () => {
  at = await openTestCompany();
});

const resolve = (userId: string, email: string | null = 'hana@test.example') =>
  resolutionOf(findMyWorkerProfile(at.company, userId, email));

test('the linked profile wins over an ended one and over a like address', async () => {
  // Two rivals for Sara's login: an ended profile linked to it, and an unlinked one with only her
  // address.
  await insert('wos_workers', [
    { company_id: at.company, user_id: at.sara, is_active: false },
    { company_id: at.company, email: 'sara@test.example' },
  ]);
  expect((await resolve(at.sara, 'sara@test.example')).worker).toMatchObject({
    id: at.worker,
    work_location: { name: 'Showroom' },
    department: null,
  });
});

// The steps build on each other's rows, so their order matters.
test('each refusal has its words', async () => {
  const refusal = async () => (await resolve(at.hana)).refusal;
  expect(await refusal()).toBe('No worker profile found for your account. Please contact HR.');
  // The address now matches Hana, but the profile stays linked to Sara's login.
  await sql("update wos_workers set email = 'hana@test.example' where id = $1", [at.worker]);
  expect(await refusal()).toBe(
    'Worker profile E-1 is linked to a different login. Ask HR to correct the link.',
  );
  // An unlinked second profile with the same address makes the match ambiguous, and the refusal
  // lists both codes.
  await insert('wos_workers', [{ company_id: at.company, email: 'hana@test.example', employee_code: 'E-2' }]);
  expect(await refusal()).toContain('More than one worker profile matches your account (E-1, E-2).');
  await sql('update wos_workers set is_active = false where company_id = $1', [at.company]);
  expect(await refusal()).toContain('Your employment has ended');
});

test('no network is no answer', async () => {
  const network = cutNetwork('before it is sent', () => true);
  // `resolutionOf` passes this error on instead of making it a refusal. The network is restored
  // before the assertion is checked, so a failed expectation can't leave it cut.
  await expect(resolve(at.sara, null).finally(network.restore)).rejects.toThrow('Network request failed');
});
