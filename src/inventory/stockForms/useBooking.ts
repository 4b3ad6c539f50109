import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';

interface Booking {
  /**
   * Names the booking with all that was entered, such as "the removal of 3 × Oak Table at Main (Damaged)". After a lost answer its user
   * reads this beside the earlier one, and decides whether both are meant.
   */
  what: string;
  write: (id: string) => Promise<void>;
  success: string;
  refusal: (error: unknown) => string;
}

/** Books what a stock form holds, tells its user how it went, and leaves the form after a success. */
export function useBooking() {
  const leave = useLeaveScreen();
  const { record, saving } = useNewRecord();
  async function book({ success, refusal, ...entry }: Booking) {
    await record({
      ...entry,
      saved: () => showAlert('Success', success, [{ text: 'OK', onPress: leave }]),
      refusal: (error) => ['Error', refusal(error)],
    });
    // Also after a refusal: a colleague may have emptied the shelf that the form still shows as full.
    void readAgain(['inventory']);
  }
  return [book, saving] as const;
}
