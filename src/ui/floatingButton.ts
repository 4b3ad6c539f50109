/** The assistant's button floats above every screen, in its lower corners this far above the safe area. */
export const BUTTON_CLEARANCE = 112;
export const BUTTON_SIZE = 56;

/** What a scrolled content keeps free at its end, so that its last control can be moved from under the button. */
export const BUTTON_ROOM = BUTTON_CLEARANCE + BUTTON_SIZE + 8;
