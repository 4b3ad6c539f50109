/**
 * Reaches a screen whose door is not what the journey is about:
 *
 *   await openRoute(nadia, 'Invoices');
 *   await openRoute(nadia, 'InvoiceDetail', { invoiceId });
 *
 * It does what a tile does: it asks whether the role holds the tool, and navigates. The app has no entrance for this; its store and
 * navigation are looked up in the page's React tree, as the browser's developer tools would.
 */
import type { NavigationContainerRef } from '@react-navigation/native';
import type { QueryClient } from '@tanstack/react-query';
import type { Page } from 'playwright-core';
import { canViewScreen } from '@/app/access/permissions';
import type { MainStackParams, RouteName } from '@/app/navigation/routes';
import type { store } from '@/app/store';
import { SCREEN_CATALOG } from '@/operations/tools/screenCatalog';

type Params<Name extends RouteName> = undefined extends MainStackParams[Name]
  ? [params?: MainStackParams[Name]]
  : [params: MainStackParams[Name]];

export interface RunningApp {
  store: typeof store;
  queries: QueryClient;
  navigation: NavigationContainerRef<Record<string, object | undefined>>;
}

interface Fiber {
  child: Fiber | null;
  sibling: Fiber | null;
  memoizedProps: {
    store?: RunningApp['store'];
    client?: QueryClient;
    value?: RunningApp['navigation'];
  } | null;
}

/** Runs in the page. Answers nothing until somebody is signed in and the role's rights are known. */
export function signedInApp(): RunningApp | undefined {
  const [, container] =
    Object.entries(document.getElementById('root') ?? {}).find(([key]) =>
      key.startsWith('__reactContainer'),
    ) ?? [];
  const fibers: (Fiber | null | undefined)[] = [container?.stateNode.current];
  let store: RunningApp['store'] | undefined;
  let queries: QueryClient | undefined;
  for (const fiber of fibers) {
    if (!fiber) continue;
    store ??= fiber.memoizedProps?.store;
    queries ??= fiber.memoizedProps?.client;
    const navigation = fiber.memoizedProps?.value;
    if (store && queries && navigation?.getRootState) {
      const { configFetched, permissionsLoaded } = store.getState().navigationConfig;
      const signedIn = navigation.isReady() && navigation.getRootState()?.routeNames.includes('MainApp');
      return signedIn && configFetched && permissionsLoaded ? { store, queries, navigation } : undefined;
    }
    fibers.push(fiber.child, fiber.sibling);
  }
}

/** Opens the route above whatever is shown. Fails where it is a tool that the signed-in role doesn't hold. */
export async function openRoute<Name extends RouteName>(page: Page, route: Name, ...[params]: Params<Name>) {
  const app = await page.waitForFunction(signedInApp);
  const rights = await app.evaluate(
    (running) => running?.store.getState().navigationConfig.screenPermissions,
  );
  const tool = SCREEN_CATALOG.find((entry) => entry.route === route && entry.launchable);
  if (!rights || (tool && !canViewScreen(tool.id, rights, true))) {
    throw new Error(`This role may not open ${route}.`);
  }
  const wanted = { name: route as string, params: params as object | undefined };
  await app.evaluate((running, { name, params }) => running?.navigation.navigate(name, params), wanted);
  // The tabs go by their own names in the address.
  if (route !== 'MainTabs') await page.waitForURL(`**/${route}`);
}
