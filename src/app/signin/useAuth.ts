import { useAppSelector } from '../store';

/** Who is signed in, and the company's money and calendar settings. */
export function useAuth() {
  const { user, tenant, isAuthenticated, isLoading } = useAppSelector((state) => state.auth);
  return {
    user,
    tenant,
    isAuthenticated,
    isLoading,
    currency: tenant?.currency || '',
    timezone: tenant?.settings.timezone || 'Asia/Dubai',
    dateFormat: tenant?.settings.dateFormat || 'DD/MM/YYYY',
    companyId: tenant?.id,
    companyName: tenant?.name,
  };
}
