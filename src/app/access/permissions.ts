/** A row of `mobile_screen_permissions`: what one role may do on one screen. */
export interface ScreenPermission {
  id?: string;
  company_id: string;
  role_id: string;
  /** The route name in lower case; "inventory" for the inventory hub. */
  screen_name: string | null;
  can_view: boolean | null;
  can_create: boolean | null;
  can_edit: boolean | null;
  can_delete: boolean | null;
  can_approve: boolean | null;
  data_scope: string | null;
  allowed_features: string[] | null;
}

type Permissions = readonly ScreenPermission[];

function getScreenPermission(screen: string, permissions: Permissions): ScreenPermission | undefined {
  const name = screen.toLowerCase();
  return permissions.find((row) => row.screen_name?.toLowerCase() === name);
}

/** Refuses whatever has no row, and everything until the rows have loaded. */
export function canViewScreen(
  screen: string,
  permissions: Permissions,
  loaded: boolean = permissions.length > 0,
): boolean {
  return loaded && getScreenPermission(screen, permissions)?.can_view === true;
}

/** No screen uses it yet. */
export const canCreateInScreen = (screen: string, permissions: Permissions) =>
  getScreenPermission(screen, permissions)?.can_create === true;
/** No screen uses it yet. */
export const canEditInScreen = (screen: string, permissions: Permissions) =>
  getScreenPermission(screen, permissions)?.can_edit === true;
/** No screen uses it yet. */
export const canDeleteInScreen = (screen: string, permissions: Permissions) =>
  getScreenPermission(screen, permissions)?.can_delete === true;
export const canApproveInScreen = (screen: string, permissions: Permissions) =>
  getScreenPermission(screen, permissions)?.can_approve === true;

/** "all", or "own" when the role sees only its own records of that screen. */
export const getDataScope = (screen: string, permissions: Permissions): string =>
  getScreenPermission(screen, permissions)?.data_scope ?? 'all';

/** No screen uses it yet. */
export const isFeatureAllowed = (screen: string, feature: string, permissions: Permissions) =>
  getScreenPermission(screen, permissions)?.allowed_features?.includes(feature) ?? false;

/** The name by which a role is allowed a route: its own in lower case, but for the inventory hub. */
export const permissionName = (route: string) =>
  route === 'InventoryHub' ? 'inventory' : route.toLowerCase();
