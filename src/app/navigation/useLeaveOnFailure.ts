import { useEffect } from 'react';
import { showAlert } from '@/ui/asking/alerts';
import type { Read } from '@/ui/read/useRead';
import { messageOf } from '../backend/failures';
import { useLeaveScreen } from './useLeaveScreen';

/** For a screen that can't do anything without its data: when the read fails and there is nothing to show, it says why and goes back. */
export function useLeaveOnFailure(
  { status, error }: Pick<Read<unknown>, 'status' | 'error'>,
  fallback: string,
) {
  const leave = useLeaveScreen();
  const message = status === 'failed' ? messageOf(error, fallback) : null;
  useEffect(() => {
    if (!message) return;
    showAlert('Error', message);
    leave();
  }, [message, leave]);
}
