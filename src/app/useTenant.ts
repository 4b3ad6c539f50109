import { DEFAULT_CURRENCY } from './company/tenantCurrency';
import { useAppSelector } from './store';

/** The signed-in company, with what a new record of it starts from. */
export function useTenant() {
  const tenant = useAppSelector((state) => state.auth.tenant);
  return {
    id: tenant?.id,
    country: tenant?.country || 'UAE',
    currency: tenant?.currency || DEFAULT_CURRENCY,
  };
}
