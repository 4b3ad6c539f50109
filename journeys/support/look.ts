/**
 * A look at the running app, outside the tests:
 *
 *   npx tsx journeys/support/look.ts sara 54321 .local/sara.png "tab:Sales" "button:Add item"
 *
 * signs in as sara against the backend on that port, presses what is named, and takes a picture.
 */
import { clientSettings } from '@backend/server/app/clientSettings';
import { closeApps, openApp } from './app';

async function look([employee, port, picture, ...presses]: string[]) {
  process.env.VORKA_APP_URL ??= 'http://localhost:8081';
  const page = await openApp(employee, { settings: clientSettings(`http://127.0.0.1:${port}`) });
  for (const press of presses) {
    const [role, name] = press.split(':') as ['button', string];
    await page.getByRole(role, { name }).first().click();
    await page.waitForTimeout(700);
  }
  await page.waitForTimeout(700);
  await page.screenshot({ path: picture });
  await closeApps();
}

void look(process.argv.slice(2));
