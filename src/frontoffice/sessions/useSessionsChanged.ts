import { useSession } from '@/sales/sessions/SessionContext';
import { readAgain } from '@/ui/read/readAgain';

/** Call it after a session was changed: the boards are read again, and the cart learns whether its session still runs. */
export function useSessionsChanged() {
  const { refreshSession } = useSession();
  return () => {
    void refreshSession();
    return readAgain(['sessions']);
  };
}
