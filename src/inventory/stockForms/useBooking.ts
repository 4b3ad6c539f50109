import { useRef } from 'react';
import { newId } from '@/app/backend/ids';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { AlreadyBooked } from '../stock/booking';

interface Sending {
  send: (id: string) => Promise<void>;
  success: string;
  failure: (error: unknown) => string;
  logAs: string;
}

/** Sends a form's booking. Its id outlives failures and edits, until the booking is known to stand. */
export function useBooking() {
  const leave = useLeaveScreen();
  const navigation = useAppNavigation();
  const id = useRef<string | null>(null);
  return useSingleRun(async ({ send, success, failure, logAs }: Sending) => {
    id.current ??= newId();
    try {
      await send(id.current);
      id.current = null;
      showAlert('Success', success, [{ text: 'OK', onPress: leave }]);
    } catch (error) {
      console.error(logAs, error);
      if (error instanceof AlreadyBooked) id.current = null;
      showAlert('Error', error instanceof AlreadyBooked ? error.message : failure(error));
    }
    // Coming back reads the stock anyway, but whoever did not wait has come back too early.
    if (!navigation.isFocused()) void readAgain(['inventory']);
  });
}
