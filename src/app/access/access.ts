import { useMemo } from 'react';
import type { RouteName } from '../navigation/routes';
import { type RootState, store, useAppSelector } from '../store';
import { canViewScreen, getDataScope, permissionName } from './permissions';

/** Routes that no permission covers. Whoever is shown a link to one may open it. */
const ROUTES_WITHOUT_PERMISSION: ReadonlySet<string> = new Set<RouteName>([
  'AssignDriver',
  'CrmSummaryStory',
  'CustomerDetail',
  'DeleteAccount',
  'DeliveryDetails',
  'Inbox',
  'InsightIndex',
  'InsightStory',
  'InvoiceDetail',
  'MainTabs',
  'MobileWorkspace',
  'MyWork',
  'NotificationDetail',
  'OperationDetail',
  'Profile',
  'QualityInspection',
  'QuoteForm',
  'ReceiveGoods',
  'SessionDetail',
  'Settings',
  'StockReconciliation',
  'SubmitApproval',
  'SupplierMapping',
  'ThreadStory',
]);

type Permissions = Pick<RootState['navigationConfig'], 'screenPermissions' | 'permissionsLoaded'>;

function accessOf({ screenPermissions, permissionsLoaded }: Permissions) {
  const canView = (name: RouteName | (string & {})) =>
    canViewScreen(permissionName(name), screenPermissions, permissionsLoaded);
  return {
    loaded: permissionsLoaded,
    /** Whether the role holds the permission of this name, or of this route. */
    canView,
    /** Whether a link to this route may be offered. */
    canOpen: (route: RouteName) => ROUTES_WITHOUT_PERMISSION.has(route) || canView(route),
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

/** The same as `useAccess` outside a component, such as for a notification that opens a route. */
export const currentAccess = () => accessOf(store.getState().navigationConfig);
