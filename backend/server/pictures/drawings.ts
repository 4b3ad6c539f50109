/*
 * Turns a named piece of furniture and a colour into the list of boxes that the painter draws.
 * Each drawing is a compact string on a canvas of 100 by 100, and its tones are worked out from
 * the requested colour only when the boxes are built. The order of the strings is the order of
 * painting, so a later box covers an earlier one.
 */
import type { Box } from './png';

/**
 * Boxes from back to front, each "x y width height radius tone". The tones are the piece's own colour (o), a lighter (l) and a
 * darker (d) one, wood (w) and cream (c). The floor is at 78.
 */
export const DRAWINGS = {
  sofa: '18 70 3 8 1 w, 79 70 3 8 1 w, 16 36 68 28 7 d, 22 40 27 18 4 o, 51 40 27 18 4 o, 14 62 72 10 3 d, 20 56 60 9 3 l, 10 48 11 23 5 o, 79 48 11 23 5 o',
  armchair:
    '30 68 3 10 1 w, 67 68 3 10 1 w, 30 26 40 38 10 d, 35 31 30 26 7 o, 27 61 46 9 3 d, 32 54 36 9 3 l, 23 46 11 23 5 o, 66 46 11 23 5 o',
  chair: '36 20 3 58 1 w, 61 20 3 58 1 w, 34 22 32 18 6 o, 32 54 3 24 1 w, 65 54 3 24 1 w, 30 50 40 7 3 l',
  stool: '37 32 3 46 1 w, 60 32 3 46 1 w, 38 62 24 2 1 w, 32 26 36 9 4 o',
  bed: '17 70 4 8 1 w, 79 70 4 8 1 w, 18 28 64 34 6 o, 24 44 24 11 5 c, 52 44 24 11 5 c, 15 53 70 10 4 c, 14 58 72 12 3 l, 14 68 72 5 1 d',
  mattress: '12 56 76 22 7 l, 12 52 76 12 6 c, 16 69 68 2 1 o',
  wardrobe: '26 14 48 64 2 d, 28 16 21 57 1 o, 51 16 21 57 1 o, 45 40 2 10 1 c, 53 40 2 10 1 c',
  drawers:
    '30 70 3 8 1 w, 67 70 3 8 1 w, 26 34 48 38 2 d, 28 37 44 15 1 o, 28 54 44 15 1 o, 45 43 10 2 1 c, 45 60 10 2 1 c',
  sideboard:
    '17 68 3 10 1 w, 80 68 3 10 1 w, 12 42 76 28 2 d, 14 45 23 22 1 o, 38 45 24 22 1 l, 63 45 23 22 1 o, 32 53 2 6 1 c, 66 53 2 6 1 c',
  bookcase:
    '28 14 44 64 2 o, 31 17 38 17 0 d, 31 37 38 17 0 d, 31 57 38 17 0 d, 33 21 4 13 0 c, 38 23 4 11 0 l, 57 41 4 13 0 c, 62 43 4 11 0 l, 35 66 14 8 1 c',
  table: '18 46 4 32 1 d, 78 46 4 32 1 d, 18 46 64 5 0 d, 10 42 80 5 2 o, 46 30 8 12 4 c',
  lowTable: '27 58 3 20 1 d, 70 58 3 20 1 d, 28 69 44 2 0 d, 20 54 60 5 2 o, 34 50 16 4 1 c',
  pendant: '49 0 2 30 0 w, 44 48 12 12 6 c, 30 26 40 28 16 o, 30 44 40 10 2 o, 28 51 44 3 1 d',
  lamp: '49 36 2 40 0 w, 39 75 22 3 1 w, 35 18 30 22 4 l, 35 37 30 3 1 o',
  rug: '24 12 52 76 2 o, 28 16 44 68 1 c, 31 19 38 62 1 l, 39 36 22 28 11 d, 45 44 10 12 5 c',
  mirror: '30 12 40 58 20 o, 33 15 34 52 17 c',
  vase: '49 16 2 24 1 w, 41 18 9 5 3 l, 50 24 9 5 3 l, 44 36 12 14 2 o, 35 44 30 34 13 o, 42 34 16 3 1 d',
  cushion: '24 28 52 50 10 o, 29 33 42 40 8 l, 47 50 6 6 3 d',
  print: '28 14 44 54 1 o, 31 17 38 48 0 c, 49 24 13 13 7 l, 36 44 28 16 2 d',
  clock: '24 16 52 52 26 o, 28 20 44 44 22 c, 49 26 2 17 1 w, 49 41 13 2 1 w',
};

export type Drawing = keyof typeof DRAWINGS;

/**
 * Wall and floor meet at 78 and fill the whole canvas, 78 + 22 = 100, so no unpainted pixel shows
 * behind a piece.
 */
const ROOM = '0 0 100 78 0 wall, 0 78 100 22 0 floor';

/** The piece in its colour, before a wall. */
export function boxesOf(drawing: Drawing, own: number[]): Box[] {
  // The lighter tone goes a quarter of the way to white and the darker keeps 78 percent: a channel
  // of 100 gives 138.75 and 78. Neither can leave the range 0 to 255 if the own colour is within
  // it.
  const tones: Record<string, number[]> = {
    o: own,
    l: own.map((value) => value + (255 - value) * 0.25),
    d: own.map((value) => value * 0.78),
    w: [92, 68, 50],
    c: [253, 250, 243],
    wall: [234, 228, 218],
    floor: [214, 203, 187],
  };
  // The room goes first, or it would cover the piece. Boxes are split at a comma with one space,
  // so new entries need exactly that.
  return `${ROOM}, ${DRAWINGS[drawing]}`.split(', ').map((box) => {
    const words = box.split(' ');
    // The tone turns into NaN here, but only the first five numbers are taken; the tone is read
    // from the words instead.
    const [x = 0, y = 0, width = 0, height = 0, radius = 0] = words.map(Number);
    return { x, y, width, height, radius, color: tones[words[5] ?? ''] ?? own };
  });
}
