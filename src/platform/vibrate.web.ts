import type * as Native from './vibrate';

/** A browser's pattern begins with a vibration, a phone's with a wait. */
export const vibrate: typeof Native.vibrate = (pattern) => {
  navigator.vibrate?.(Array.isArray(pattern) ? [0, ...pattern] : pattern);
};
