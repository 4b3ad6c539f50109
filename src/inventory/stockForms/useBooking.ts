import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';

interface Booking {
  /** "the removal of 3 × Oak Table" */
  what: string;
  write: (id: string) => Promise<void>;
  success: string;
  refusal: (error: unknown) => string;
}

/** Sends what a stock form holds, and leaves the form once it stands. */
export function useBooking() {
  const leave = useLeaveScreen();
  const navigation = useAppNavigation();
  const { record, saving } = useNewRecord({ listedIn: "the product's stock", leave });
  async function book({ success, refusal, ...entry }: Booking) {
    await record({
      ...entry,
      saved: () => showAlert('Success', success, [{ text: 'OK', onPress: leave }]),
      refusal: (error) => ['Error', refusal(error)],
    });
    // Coming back reads the stock anyway, but whoever did not wait has come back too early.
    if (!navigation.isFocused()) void readAgain(['inventory']);
  }
  return [book, saving] as const;
}
