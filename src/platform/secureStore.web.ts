import type * as Native from './secureStore';

/** A browser has no protected storage: what must outlive the page lies in the page's own. */
const nameOf = (name: string) => `secure:${name}`;

export const readSecure: typeof Native.readSecure = async (name) => localStorage.getItem(nameOf(name));
export const writeSecure: typeof Native.writeSecure = async (name, value) =>
  localStorage.setItem(nameOf(name), value);
export const removeSecure: typeof Native.removeSecure = async (name) => localStorage.removeItem(nameOf(name));

export const restartWhenChangedElsewhere: typeof Native.restartWhenChangedElsewhere = (ending) =>
  addEventListener('storage', ({ key }) => {
    if (key?.startsWith(nameOf('')) && key.endsWith(ending)) location.reload();
  });
