import { useSession } from '@/sales/sessions/SessionContext';
import { readAgain } from '@/ui/read/readAgain';

/** To be called after a session was changed: the boards read again, and the next scan goes into a session that still runs. */
export function useSessionsChanged() {
  const { refreshSession } = useSession();
  return () => {
    void refreshSession();
    return readAgain(['sessions']);
  };
}
