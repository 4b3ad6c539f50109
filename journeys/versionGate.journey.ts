/*
 * Raises the minimum build above the app's own, restarts the app with and without a network, and
 * lowers the minimum again to see the app open.
 */
import { closeApps, openApp, restartApp } from './support/app';
import { cutNetwork } from './support/network';

afterAll(closeApps);

const publishMinimum = (minimumAndroidBuild: number) =>
  fetch(vorkaSettings?.versionPolicyUrl ?? '', {
    method: 'PUT',
    body: JSON.stringify({ minimumAndroidBuild, minimumIosBuild: 0 }),
  });

test('a build that is too old stops at the update screen, also offline, and comes back when it is allowed', async () => {
  const page = await openApp('sara');
  await publishMinimum(999);
  await restartApp(page);
  const stopped = page.getByRole('heading', { name: 'Update required' });
  await stopped.waitFor();
  await page.getByText('Required 999').waitFor();

  // With no choice given, every request to the backend is lost, so the restarted app must stop
  // without an answer from there.
  const gap = await cutNetwork(page);
  await restartApp(page);
  await stopped.waitFor();
  gap.restore();

  await publishMinimum(0);
  await page.getByRole('button', { name: 'Check again' }).click();
  await page.getByRole('tab', { name: 'Home' }).waitFor();
});
