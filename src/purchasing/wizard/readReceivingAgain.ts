import { MISSION } from '@/app/assistant/useMission';
import { readAgain } from '@/ui/read/readAgain';

/** Reads again whatever shows receipts and orders, after one was submitted. */
export function readReceivingAgain() {
  for (const prefix of [MISSION, ['receiving', 'entry'], ['purchasing'], ['qa']]) void readAgain(prefix);
}
