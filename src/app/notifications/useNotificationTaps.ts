import type { NavigationContainerRefWithCurrent } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { isDevelopmentClient } from '@/platform/build';
import { followNotices, showArrivingNotices, takeLaunchingTap } from '@/platform/notifications/notifications';
import type { TappedNotice } from '@/platform/notifications/notifications.types';
import { canViewScreen } from '../access/permissions';
import { openInApp } from '../navigation/openInApp';
import type { MainStackParams, Target } from '../navigation/routes';
import { store, useAppSelector } from '../store';
import { parseNotificationNavigation } from './notificationRoute';

export type Navigation = NavigationContainerRefWithCurrent<MainStackParams>;

/** The phone can tell the same tap twice. */
const handled = new Set<string>();

/**
 * Opens the screen of a notification that the user taps, also of the one whose tap started the app: the target waits until the
 * signed-in app shows and its permissions are known, and is dropped when there is nobody signed in.
 */
export function useNotificationTaps(navigation: Navigation) {
  const waiting = useRef<Target | null>(null);
  const permissionsLoaded = useAppSelector((state) => state.navigationConfig.permissionsLoaded);

  useEffect(() => {
    const take = ({ id, data }: TappedNotice) => {
      if (handled.has(id)) return;
      handled.add(id);
      console.log('🔔 [Notif] User tapped notification:', data);
      waiting.current = parseNotificationNavigation(data);
      openWaiting(waiting, navigation);
    };

    showArrivingNotices();
    const launch = takeLaunchingTap();
    if (launch) take(launch);
    const open = () => openWaiting(waiting, navigation);
    const stops = [navigation.addListener('ready', open), navigation.addListener('state', open)];
    if (isDevelopmentClient)
      console.warn('🔔 [Notif] Notification listeners are off inside the development client');
    else
      stops.push(
        followNotices({
          received: (title) => console.log('🔔 [Notif] Received in foreground:', title),
          tapped: take,
        }),
      );
    return () => {
      for (const stop of stops) stop();
    };
  }, [navigation]);

  useEffect(() => {
    if (permissionsLoaded) openWaiting(waiting, navigation);
  }, [permissionsLoaded, navigation]);
}

function openWaiting(waiting: { current: Target | null }, navigation: Navigation) {
  const target = waiting.current;
  if (!target || !navigation.isReady()) return;
  const signedIn = navigation.getRootState()?.routes.some(({ name }) => name === 'MainApp');
  const { permissionsLoaded, screenPermissions } = store.getState().navigationConfig;
  if (signedIn && !permissionsLoaded) return;
  waiting.current = null;
  if (!signedIn) return;
  // Salespeople are told of a payment too, and the list of payments shows what their colleagues earn.
  if (target.route === 'Payments' && !canViewScreen('payments', screenPermissions)) return openInApp('Inbox');
  try {
    openInApp(target.route, target.params);
  } catch (error) {
    console.error('🔔 [Notif] Navigation failed:', error);
    openInApp('Inbox');
  }
}
