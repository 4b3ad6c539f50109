import { refreshNavigationData } from '@/app/access/navigationState';
import { useAuth } from '@/app/signin/useAuth';
import { useAppDispatch, useAppSelector } from '@/app/store';

/** Reads again what the role may open. */
export function useAccessRefresh() {
  const dispatch = useAppDispatch();
  const { companyId, user } = useAuth();
  const roleId = user?.role_id;
  return {
    loading: useAppSelector((state) => state.navigationConfig.permissionsLoading),
    error: useAppSelector((state) => state.navigationConfig.permissionsError),
    refresh: () => {
      if (companyId && roleId) void dispatch(refreshNavigationData({ companyId, roleId }));
    },
  };
}
