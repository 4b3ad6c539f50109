import { useMemo } from 'react';
import type { RouteName } from '../navigation/routes';
import { type RootState, store, useAppSelector } from '../store';
import { canViewScreen, getDataScope } from './permissions';

/** The name by which a role is allowed a route: its own in lower case, but for the inventory hub. */
const permissionName = (route: string) => (route === 'InventoryHub' ? 'inventory' : route.toLowerCase());

type Permissions = Pick<RootState['navigationConfig'], 'screenPermissions' | 'permissionsLoaded'>;

function accessOf({ screenPermissions, permissionsLoaded }: Permissions) {
  return {
    loaded: permissionsLoaded,
    canView: (route: RouteName | (string & {})) =>
      canViewScreen(permissionName(route), screenPermissions, permissionsLoaded),
    dataScope: (screen: string) => getDataScope(permissionName(screen), screenPermissions),
  };
}

/** What the signed-in role may open. Every tile, link and button that opens a route asks here. */
export function useAccess() {
  const screenPermissions = useAppSelector((state) => state.navigationConfig.screenPermissions);
  const permissionsLoaded = useAppSelector((state) => state.navigationConfig.permissionsLoaded);
  return useMemo(
    () => accessOf({ screenPermissions, permissionsLoaded }),
    [screenPermissions, permissionsLoaded],
  );
}

/** The same outside a component, for a notice that opens a route. */
export const currentAccess = () => accessOf(store.getState().navigationConfig);
