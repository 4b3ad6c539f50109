import { useEffect } from 'react';
import { AppState } from 'react-native';
import { useAppSelector } from '@/app/store';
import { loadOffline } from './offlineStore';
import { replaySteps } from './replay';

/** Sends the steps that wait on the phone when their user starts the app or returns to it. Without any, nothing is loaded. */
export function useStepReplay() {
  const userId = useAppSelector((state) => state.auth.user?.id);
  useEffect(() => {
    if (!userId) return;
    const look = async () => (await loadOffline()).queue.length > 0 && replaySteps();
    void look();
    const foreground = AppState.addEventListener('change', (state) => state === 'active' && void look());
    return () => foreground.remove();
  }, [userId]);
}
