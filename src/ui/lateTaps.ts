import type { GestureResponderEvent } from 'react-native';

/** So soon (in milliseconds) and so near (in points) to the last touch, another one belongs to a double tap. */
const SOON = 400;
const NEAR = 40;

let last = { timestamp: 0, pageX: 0, pageY: 0 };
let hasChanged = false;

/** Called when a screen, a step of one, or a layer comes or goes. */
export function noteChange() {
  hasChanged = true;
}

/**
 * Whether a touch was meant for what stood there before: it would press a button unread. Touches are compared by the time at which the
 * finger came down, since a busy app hears of them later. One that is refused isn't remembered, or a third tap would get through.
 */
export function isLateTap({ nativeEvent: { timestamp, pageX, pageY } }: GestureResponderEvent) {
  const isNear = Math.hypot(pageX - last.pageX, pageY - last.pageY) <= NEAR;
  if (hasChanged && isNear && timestamp - last.timestamp <= SOON) return true;
  last = { timestamp, pageX, pageY };
  hasChanged = false;
  return false;
}
