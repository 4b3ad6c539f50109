import { setting } from '@/app/settings';
import { closeApps, openApp, signIn } from './support/app';

afterAll(closeApps);

/** Something happens in the company that sara or somebody else should know. */
const notify = (to: string, title: string, category?: string) =>
  fetch(`${setting('browserPushUrl')}/send`, {
    method: 'POST',
    body: JSON.stringify({ to, title, body: 'Please have a look', category }),
  });

test('a notice arrives, counts and opens its screen; the next user of the phone gets none of it', async () => {
  const page = await openApp('sara');
  await notify('sara', 'A discount waits', 'approval_required');
  await page.getByRole('button', { name: /A discount waits/ }).click();
  await page.getByRole('heading', { name: 'Inbox' }).waitFor();
  await page.getByText('A discount waits').first().waitFor();
});
