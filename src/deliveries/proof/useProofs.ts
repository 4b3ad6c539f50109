import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { AppState } from 'react-native';
import { useAuth } from '@/app/signin/useAuth';
import { useAppSelector } from '@/app/store';
import { type PodState, podStore } from './podStore';
import { sendWaitingProofs } from './sendWaitingProofs';

/**
 * The state as last read. A screen starts with it, since reading the storage takes a moment in which a delivered stop would
 * look open.
 */
let lastKnown: PodState = { queue: [], refused: [] };

/**
 * The signed-in company's proofs on this phone, as they change. Those refused are only the user's own. What waits is sent whenever the
 * screen comes into view, and when the app or the network returns.
 */
export function useProofs() {
  const { user, companyId } = useAuth();
  useFocusEffect(useCallback(() => void sendWaitingProofs(), []));
  const isConnected = useAppSelector(({ notification }) => notification.isRealtimeConnected);
  useEffect(() => {
    if (isConnected) void sendWaitingProofs();
  }, [isConnected]);
  useEffect(() => {
    const listener = AppState.addEventListener(
      'change',
      (now) => now === 'active' && void sendWaitingProofs(),
    );
    return () => listener.remove();
  }, []);

  const [state, setState] = useState(lastKnown);
  useEffect(() => {
    const take = (known: PodState) => {
      lastKnown = known;
      setState(known);
    };
    podStore.read().then(take, (error) => console.warn('[podQueue] read failed:', error));
    return podStore.subscribe(take);
  }, []);
  return useMemo(() => {
    const isOurs = (proof: { companyId: string }) => proof.companyId === companyId;
    return {
      waiting: state.queue.filter(isOurs),
      refused: state.refused.filter((proof) => isOurs(proof) && proof.driverId === user?.id),
    };
  }, [state, companyId, user?.id]);
}
