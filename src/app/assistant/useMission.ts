import { useRead } from '@/ui/read/useRead';
import { fetchMyMission } from './assistant';

/** After work was finished or raised, call `readAgain(MISSION)`. */
export const MISSION = ['me', 'mission'];

/** The employee's work: one copy for every screen, read again on a return once it is older than `staleTime`. */
export const useMission = (staleTime = 60_000) =>
  useRead({ question: MISSION, read: fetchMyMission, staleTime, onAppReturn: true, retries: 2 });
