import { useSyncExternalStore } from 'react';
import { listenerSet } from '@/app/backend/listeners';

/** The assistant's button floats above every screen, in its lower corners this far above the safe area. */
export const BUTTON_CLEARANCE = 112;
export const BUTTON_SIZE = 56;

/** The free space below scrolled content, so that its last button can be scrolled out from under the assistant's button. */
export const BUTTON_ROOM = BUTTON_CLEARANCE + BUTTON_SIZE + 8;

let coveredTop = 0;
const listeners = listenerSet();

/** Called by the assistant's button when it is moved: how far down it reaches from an upper corner, or 0 when it is in a lower one. */
export function setTopCoveredByButton(y: number) {
  coveredTop = y;
  listeners.tell();
}

/**
 * The height that a screen's content must leave free at its top because of the assistant's button: content there can't be scrolled out from
 * under it.
 */
export const useTopCoveredByButton = () => useSyncExternalStore(listeners.subscribe, () => coveredTop);
