import type { Settings } from '@/app/settings';
import { openApp, signIn } from '../journeys/support/app';
import { type RunningApp, signedInApp } from '../journeys/support/routes';
import type { Screen } from './screenList';
import { installStopwatch, type Visit } from './stopwatch';

export interface Phone {
  /** Opens the screen with nothing of it in the cache, and leaves it again. */
  visit(screen: Screen, options?: { inRounds: boolean }): Promise<Visit>;
  close(): Promise<void>;
}

/** An employee's phone, signed in and at rest. */
export async function openPhone(employee: string, settings: Partial<Settings>): Promise<Phone> {
  const page = await openApp(undefined, { settings });
  // The loader of this script names its functions, in the page too.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(installStopwatch);
  await page.reload();
  await signIn(page, employee);
  const app = await page.waitForFunction(signedInApp);
  await app.evaluate(leave, true);
  return {
    async visit(screen, options) {
      const visit = await app.evaluate(open, { ...screen, inRounds: options?.inRounds });
      if (Number.isNaN(visit.frame)) throw new Error(`${screen.name} does not open for ${employee}.`);
      await app.evaluate(leave, !!screen.tab);
      return visit;
    },
    close: () => page.context().close(),
  };
}

/** Runs in the page: what a tile or a tab does when it is tapped. */
function open(app: RunningApp | undefined, { route, tab, inRounds }: Screen & { inRounds?: boolean }) {
  app?.queries.removeQueries({ type: 'inactive' });
  const name: string = route ?? 'MainTabs';
  return stopwatch(() => app?.navigation.navigate(name, tab ? { screen: tab } : undefined), inRounds);
}

/** Runs in the page. A tab stays once it was seen, so the tabs are made anew, with the quietest in front. */
async function leave(app: RunningApp | undefined, newTabs: boolean) {
  const tabs = { name: 'MainTabs', state: { routes: [{ name: 'sales' }] } };
  await stopwatch(() =>
    newTabs
      ? app?.navigation.resetRoot({ routes: [{ name: 'MainApp', state: { routes: [tabs] } }] })
      : app?.navigation.goBack(),
  );
}
