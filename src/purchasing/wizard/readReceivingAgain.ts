import { MISSION } from '@/app/assistant/useMission';
import { readAgain } from '@/ui/read/readAgain';

/** Everything that shows what a run has written. */
export function readReceivingAgain() {
  for (const prefix of [MISSION, ['receiving', 'entry'], ['purchasing'], ['qa']]) void readAgain(prefix);
}
