/*
 * Keeps the entries in `localStorage` under a common prefix, which also tells them from the page's
 * other entries when a change is reported.
 */
import type * as Native from './secureStore';

/** Browsers have no encrypted storage, so the page's own is used. */
const nameOf = (name: string) => `secure:${name}`;

export const readSecure: typeof Native.readSecure = async (name) => localStorage.getItem(nameOf(name));
export const writeSecure: typeof Native.writeSecure = async (name, value) =>
  localStorage.setItem(nameOf(name), value);
export const removeSecure: typeof Native.removeSecure = async (name) => localStorage.removeItem(nameOf(name));

export const restartWhenChangedElsewhere: typeof Native.restartWhenChangedElsewhere = (nameEnding) =>
  addEventListener('storage', ({ key }) => {
    // The browser sends this event only to the other tabs. `key` is null when the whole storage
    // was cleared.
    if (key?.startsWith(nameOf('')) && key.endsWith(nameEnding)) location.reload();
  });
