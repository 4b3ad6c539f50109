import { newId } from '@/app/backend/ids';
import { setting } from '@/app/settings';
import type * as Native from './notifications';
import type { Notice, NoticeListeners } from './notifications.types';

/** A page can be notified while it is open, by the local backend's push service. */
export const canReceivePushes = Boolean(setting('browserPushUrl'));

export const deviceName: typeof Native.deviceName = 'Browser';

export const createChannel: typeof Native.createChannel = async () => {};
export const noticesAllowed: typeof Native.noticesAllowed = async () => true;

const TOKEN_KEY = 'pushToken';

/** Stays the same for this browser, as a phone's does. */
export const readPushToken: typeof Native.readPushToken = async () => browserToken();

function browserToken(): string {
  const token = localStorage.getItem(TOKEN_KEY) ?? `BrowserPushToken[${newId()}]`;
  localStorage.setItem(TOKEN_KEY, token);
  return token;
}

export const setAppBadge: typeof Native.setAppBadge = async (count) => {
  await navigator.setAppBadge?.(count);
};

export const showArrivingNotices: typeof Native.showArrivingNotices = () => {};

let listeners: NoticeListeners | undefined;

const shelf = () =>
  document.getElementById('notices') ??
  document.body.appendChild(
    Object.assign(document.createElement('div'), {
      id: 'notices',
      style: 'position:fixed;inset:10px 10px auto;z-index:9;display:grid;gap:8px;justify-items:center',
    }),
  );

/** A banner over the page. The same words from two sources show once. */
export const showNotice: typeof Native.showNotice = async ({ title, body, data }) => {
  const label = `${title}: ${body}`;
  const id = newId();
  const banner = Object.assign(document.createElement('button'), {
    style:
      'width:min(380px,100%);padding:12px 16px;border:0;border-radius:14px;background:#0B1220;color:#fff;text-align:left;' +
      'font:14px/1.4 -apple-system,"Segoe UI",Roboto,Helvetica,Arial,sans-serif;box-shadow:0 8px 28px rgba(0,0,0,.3);cursor:pointer',
    ariaLabel: label,
    onclick: () => {
      banner.remove();
      listeners?.tapped({ id, data });
    },
  });
  const heading = Object.assign(document.createElement('b'), { textContent: title, style: 'display:block' });
  banner.append(heading, body);
  for (const shown of shelf().querySelectorAll('button')) if (shown.ariaLabel === label) shown.remove();
  shelf().append(banner);
  setTimeout(() => banner.remove(), 8000);
};

export const dismissNotices: typeof Native.dismissNotices = async () => shelf().replaceChildren();

export const followNotices: typeof Native.followNotices = (following) => {
  listeners = following;
  if (!canReceivePushes) return () => {};
  const pushes = new EventSource(
    `${setting('browserPushUrl')}/listen?token=${encodeURIComponent(browserToken())}`,
  );
  pushes.onmessage = ({ data }) => {
    const notice: Notice = JSON.parse(data);
    following.received(notice.title);
    void showNotice(notice);
  };
  return () => pushes.close();
};

/** An address that ends in `?notice={"category":…}` opens the page as the tap on such a notice would. */
export const takeLaunchingTap: typeof Native.takeLaunchingTap = () => {
  const address = new URL(location.href);
  const data = address.searchParams.get('notice');
  if (!data) return null;
  address.searchParams.delete('notice');
  history.replaceState(history.state, '', address);
  try {
    return { id: newId(), data: { ...JSON.parse(data) } };
  } catch {
    return null;
  }
};
