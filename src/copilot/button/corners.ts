/*
 * Works out where the button rests, from the window's size and insets alone. The first letter of a
 * corner's name is its vertical side and the second its horizontal one; the functions here rely on
 * that order.
 */
import { BUTTON_CLEARANCE, BUTTON_SIZE } from '@/ui/screen/floatingButton';

export const CORNERS = ['tl', 'tr', 'bl', 'br'] as const;
export type Corner = (typeof CORNERS)[number];

export const MARGIN = 16;
const BELOW_HEADER = 48;

export interface Point {
  x: number;
  y: number;
}

/** The window, with its safe-area insets. */
export interface Area {
  width: number;
  height: number;
  top: number;
  bottom: number;
}

export const isTop = (corner: Corner) => corner.startsWith('t');
export const isLeft = (corner: Corner) => corner.endsWith('l');

/** Where the button's upper left corner stands. */
export const placeOf = (corner: Corner, { width, height, top, bottom }: Area): Point => ({
  x: isLeft(corner) ? MARGIN : width - BUTTON_SIZE - MARGIN,
  y: isTop(corner) ? top + MARGIN + BELOW_HEADER : height - BUTTON_SIZE - bottom - BUTTON_CLEARANCE,
});

/**
 * Compares the button's centre, not its upper left corner. A centre right on a middle line counts
 * as bottom or right.
 */
export const nearestCorner = ({ x, y }: Point, { width, height }: Area): Corner =>
  `${y + BUTTON_SIZE / 2 < height / 2 ? 't' : 'b'}${x + BUTTON_SIZE / 2 < width / 2 ? 'l' : 'r'}`;
