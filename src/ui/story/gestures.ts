export type StoryMove = 'previous' | 'next' | 'close';

/** A finger that has moved further is swiping. */
export const SWIPE_SLOP = 10;

/** What a swipe of so many points to the right and down asks for. */
export function swipeMove(dx: number, dy: number): StoryMove | null {
  if (Math.abs(dy) > Math.abs(dx) && dy > 90) return 'close';
  if (Math.abs(dx) > 50) return dx < 0 ? 'next' : 'previous';
  return null;
}

/** The outer thirds of the screen turn the card. */
export function tapMove(x: number, width: number): StoryMove | null {
  if (x < width / 3) return 'previous';
  return x > (width * 2) / 3 ? 'next' : null;
}
