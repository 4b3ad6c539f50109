import { createChannel, setAppBadge, showNotice } from '@/platform/notifications/notifications';
import type { NoticeChannel, NoticeData } from '@/platform/notifications/notifications.types';

const CHANNELS: NoticeChannel[] = [
  { id: 'default', name: 'General', importance: 'high', vibration: [0, 250, 250, 250], light: '#3b82f6' },
  {
    id: 'urgent',
    name: 'Urgent Alerts',
    importance: 'max',
    vibration: [0, 500, 250, 500],
    light: '#ef4444',
    bypassDnd: true,
  },
  {
    id: 'tasks',
    name: 'Tasks & Assignments',
    importance: 'high',
    vibration: [0, 250, 250, 250],
    light: '#f59e0b',
  },
];

export async function setupNotificationChannels() {
  for (const channel of CHANNELS) await createChannel(channel);
  console.log('🔔 [Notif] Android notification channels created');
}

export async function setBadgeCount(count: number) {
  try {
    await setAppBadge(count);
  } catch (error) {
    console.debug('🔔 [Notif] Badge count not supported:', error);
  }
}

export const showLocalNotification = (title: string, body: string, data: NoticeData, channel = 'default') =>
  showNotice({ title, body, data, channel });
