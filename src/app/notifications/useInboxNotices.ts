import { onlineManager } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { readAgain } from '@/ui/read/readAgain';
import { MISSION } from '../assistant/useMission';
import { useAppDispatch, useAppSelector } from '../store';
import { followInbox, type NewInboxItem } from './inboxChannel';
import { showLocalNotification } from './notices';
import {
  incrementUnreadCount,
  initializePushNotifications,
  refreshUnreadCount,
  setRealtimeConnected,
} from './notificationState';

const POLL_INTERVAL = 60_000;

/** Registers this phone for the signed-in employee's pushes and keeps the unread count, as long as somebody is signed in. */
export function useInboxNotices() {
  const dispatch = useAppDispatch();
  const userId = useAppSelector((state) => state.auth.user?.id);
  const companyId = useAppSelector((state) => state.auth.tenant?.id);

  useEffect(() => {
    if (!userId || !companyId) return;
    const recipient = { userId, companyId };
    const refresh = () => void dispatch(refreshUnreadCount(recipient));

    void dispatch(initializePushNotifications(recipient));
    refresh();

    const stopFollowing = followInbox(userId, {
      added(item) {
        dispatch(incrementUnreadCount());
        if (AppState.currentState === 'active') void announce(item);
        refresh();
        // Whoever is told of new work must find it in the queue.
        void readAgain(MISSION);
      },
      changed: refresh,
      connected(connected) {
        dispatch(setRealtimeConnected(connected));
        // When the network is back, open screens read again what has failed.
        onlineManager.setOnline(connected);
        // Rows that came in while there was no connection were not reported.
        if (connected) refresh();
      },
    });
    const poll = setInterval(refresh, POLL_INTERVAL);
    const foreground = AppState.addEventListener('change', (state) => {
      if (state === 'active') refresh();
    });
    return () => {
      stopFollowing();
      clearInterval(poll);
      foreground.remove();
    };
  }, [userId, companyId, dispatch]);
}

async function announce({ id, type, title, description, message, entity_type, entity_id }: NewInboxItem) {
  try {
    await showLocalNotification(
      title || 'New Notification',
      description || message || 'You have a new item in your inbox',
      { category: type || 'inbox', entityType: entity_type, entityId: entity_id, inboxItemId: id },
    );
  } catch (error) {
    console.warn('🔔 [Notif] Could not show the notice:', error);
  }
}
