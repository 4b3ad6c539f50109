import { deviceName as givenName, isDevice, modelName } from 'expo-device';
import * as Notifications from 'expo-notifications';
import { withTimeout } from '@/app/backend/requests';
import type { Notice, NoticeChannel, NoticeListeners, TappedNotice } from './notifications.types';

/** Simulators get no pushes. */
export const canReceivePushes = isDevice;

export const deviceName: string = modelName || givenName || 'Unknown';

export async function createChannel({ id, name, importance, vibration, light, bypassDnd }: NoticeChannel) {
  await Notifications.setNotificationChannelAsync(id, {
    name,
    importance:
      importance === 'max' ? Notifications.AndroidImportance.MAX : Notifications.AndroidImportance.HIGH,
    vibrationPattern: vibration,
    lightColor: light,
    bypassDnd,
  });
}

/** Whether the user lets the app notify; asks when `ask` is set and the answer isn't yes yet. */
export async function noticesAllowed({ ask }: { ask: boolean }): Promise<boolean> {
  const { status } = await Notifications.getPermissionsAsync();
  if (status === 'granted' || !ask) return status === 'granted';
  return (await Notifications.requestPermissionsAsync()).status === 'granted';
}

/** The address of this phone at the push delivery service. */
export const readPushToken = async (projectId: string): Promise<string> =>
  (await withTimeout(Notifications.getExpoPushTokenAsync({ projectId }))).data;

export async function setAppBadge(count: number): Promise<void> {
  await Notifications.setBadgeCountAsync(count);
}

export async function showNotice({ title, body, data, channel }: Notice): Promise<void> {
  await Notifications.scheduleNotificationAsync({
    content: { title, body, data, sound: 'default' },
    trigger: { channelId: channel },
  });
}

export const dismissNotices = (): Promise<void> => Notifications.dismissAllNotificationsAsync();

const tapOf = ({ notification }: Notifications.NotificationResponse): TappedNotice => ({
  id: notification.request.identifier,
  data: notification.request.content.data ?? {},
});

/** Has notices shown that arrive while the app is open. */
export const showArrivingNotices = () =>
  Notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: true,
    }),
  });

/** Tells of notices that arrive while the app is open, and of taps, until stopped. */
export function followNotices({ received, tapped }: NoticeListeners): () => void {
  const listeners = [
    Notifications.addNotificationReceivedListener(({ request }) => received(request.content.title)),
    Notifications.addNotificationResponseReceivedListener((response) => tapped(tapOf(response))),
  ];
  return () => {
    for (const listener of listeners) listener.remove();
  };
}

/** The tap that started the app, told once. */
export function takeLaunchingTap(): TappedNotice | null {
  const response = Notifications.getLastNotificationResponse();
  if (!response) return null;
  Notifications.clearLastNotificationResponse();
  return tapOf(response);
}
