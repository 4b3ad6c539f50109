import { isPassing } from '@/app/backend/failures';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';

interface Booking {
  /**
   * Describes the entry completely, such as "the removal of 3 × Oak Table at Main (Damaged)". When an earlier press got no answer, the user
   * sees both descriptions and decides whether the two are different entries.
   */
  what: string;
  write: (id: string) => Promise<void>;
  success: string;
  refusal: (error: unknown) => string;
}

/** Saves the entry of a stock form, shows the result, and closes the form after a success. */
export function useBooking() {
  const leave = useLeaveScreen();
  const { record, saving } = useNewRecord();
  async function book({ success, refusal, ...entry }: Booking) {
    await record({
      ...entry,
      saved() {
        void readAgain(['inventory']);
        showAlert('Success', success, [{ text: 'OK', onPress: leave }]);
      },
      refusal(error) {
        // A colleague may have taken the units that the form still shows. Without an answer its own entry may have, and then the figures
        // stay as they are: with the new ones the form would not let the user press again.
        if (!isPassing(error)) void readAgain(['inventory']);
        return ['Error', refusal(error)];
      },
    });
  }
  return [book, saving] as const;
}
