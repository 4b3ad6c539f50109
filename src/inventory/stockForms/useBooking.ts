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
      saved: () => showAlert('Success', success, [{ text: 'OK', onPress: leave }]),
      refusal: (error) => ['Error', refusal(error)],
    });
    // Also after a refusal, since a colleague may have taken the units that the form still shows.
    void readAgain(['inventory']);
  }
  return [book, saving] as const;
}
