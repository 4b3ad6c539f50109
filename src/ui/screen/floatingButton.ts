import { useSyncExternalStore } from 'react';
import { listenerSet } from '@/app/backend/listeners';

/** The assistant's button floats above every screen, in its lower corners this far above the safe area. */
export const BUTTON_CLEARANCE = 112;
export const BUTTON_SIZE = 56;

/** What a scrolled content keeps free at its end, so that its last control can be moved from under the button. */
export const BUTTON_ROOM = BUTTON_CLEARANCE + BUTTON_SIZE + 8;

let ceiling = 0;
const listeners = listenerSet();

/** The button tells how far down the window it reaches from an upper corner, and 0 when it stands in none. */
export function setCeiling(y: number) {
  ceiling = y;
  listeners.tell();
}

/** Where a screen's content may begin: nothing can scroll its first row down from under the button. */
export const useCeiling = () => useSyncExternalStore(listeners.subscribe, () => ceiling);
