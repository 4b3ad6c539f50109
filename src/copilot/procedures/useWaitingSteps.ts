/*
 * Gives a component the signed-in user's queued and refused steps, together with one sync state
 * for a banner. The stored state arrives through a subscription and a first load, the syncing flag
 * and the replies through the replay watcher. Both are ended on unmount.
 */
import { useEffect, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { useAppSelector } from '@/app/store';
import { deleteFile } from '@/platform/files/deleteFile';
import { loadOffline, offlineSteps } from './offlineStore';
import { type ReplayWatcher, replaySteps, watchReplay } from './replay';
import { clearRejected, emptyOffline, ownPart, syncStateOf } from './stepQueue';

/** The user's steps that wait on the phone or were refused, as they change. They are sent now, and when the app is opened again. */
export function useWaitingSteps(onReply: ReplayWatcher['onReply']) {
  const userId = useAppSelector((state) => state.auth.user?.id);
  const [stored, setStored] = useState(emptyOffline);
  const [syncing, onSyncing] = useState(false);
  // The effect subscribes once, so it would keep calling the first render's `onReply`. The ref
  // leads it to the newest one.
  const latest = useRef(onReply);
  latest.current = onReply;

  useEffect(() => {
    const stops = [
      offlineSteps.subscribe(setStored),
      watchReplay({ onSyncing, onReply: (...told) => latest.current(...told) }),
    ];
    const appState = AppState.addEventListener('change', (now) => now === 'active' && void replaySteps());
    void loadOffline().then(setStored);
    void replaySteps();
    return () => {
      appState.remove();
      for (const stop of stops) stop();
    };
  }, []);

  // `stored` holds the steps of all users of the phone. Filtering at render means that a change of
  // user needs no new load.
  const waiting = ownPart(stored, userId);

  async function dismissRejected() {
    try {
      // The list is saved before the photos are deleted. If the save fails, the refused steps keep
      // their files.
      await offlineSteps.change((state) => clearRejected(state, userId));
      for (const { item } of waiting.rejected)
        if (item.evidenceLocalUri) await deleteFile(item.evidenceLocalUri);
    } catch (error) {
      console.warn('[copilot] offline state save failed:', error);
    }
  }

  return { waiting, syncState: syncStateOf(waiting, syncing), dismissRejected };
}
