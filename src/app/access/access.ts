import { useMemo } from 'react';
import type { RouteName } from '../navigation/routes';
import { useAppSelector } from '../store';
import { canViewScreen, getDataScope, permissionName } from './permissions';

/**
 * What the signed-in role may see. Companies grant the lists and the tools by name, and hardly ever the screens behind them: whoever
 * sees a list opens its records, without another question.
 */
export function useAccess() {
  const screenPermissions = useAppSelector((state) => state.navigationConfig.screenPermissions);
  const loaded = useAppSelector((state) => state.navigationConfig.permissionsLoaded);
  return useMemo(
    () => ({
      loaded,
      /** Whether the role holds one of these permissions, each given by its name or by its route. */
      canView: (...names: (RouteName | (string & {}))[]) =>
        names.some((name) => canViewScreen(permissionName(name), screenPermissions, loaded)),
      /** "all", or "own" where the role sees only its own records. Until that is known, the others' stay hidden. */
      dataScope: (screen: string) =>
        loaded ? getDataScope(permissionName(screen), screenPermissions) : 'own',
    }),
    [screenPermissions, loaded],
  );
}
