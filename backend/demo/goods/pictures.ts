/*
 * Chooses a product's picture from two tables: the piece's name decides the drawing and the finish
 * its colour.
 */
import type { Drawing } from '../../server/pictures/drawings';
import { pictureAddress } from '../../server/pictures/productPictures';

/** The first that fits a piece's name. */
const LIKENESSES: [RegExp, Drawing][] = [
  [/Sofa|Lounger/, 'sofa'],
  [/Lounge Chair|Recliner/, 'armchair'],
  [/Chair/, 'chair'],
  [/Stool/, 'stool'],
  [/Bedside|Dresser/, 'drawers'],
  [/Bed/, 'bed'],
  [/Mattress/, 'mattress'],
  [/Wardrobe/, 'wardrobe'],
  [/Sideboard|TV/, 'sideboard'],
  [/Bookcase/, 'bookcase'],
  [/Pendant/, 'pendant'],
  [/Lamp/, 'lamp'],
  [/Coffee|Side Table/, 'lowTable'],
  [/Table|Desk/, 'table'],
  [/Rug|Throw/, 'rug'],
  [/Mirror/, 'mirror'],
  [/Vase/, 'vase'],
  [/Cushion/, 'cushion'],
  [/Print/, 'print'],
  [/Clock/, 'clock'],
];

/**
 * Keyed by the names in FINISHES; a finish missing here is drawn in 999999.
 */
const COLORS: Record<string, string> = {
  'Natural oil': 'c0925a',
  Smoked: '75563e',
  Whitewashed: 'c7b59a',
  'Matt lacquer': '5f7480',
  'High gloss': '2f4858',
  'Brushed brass': 'b8953f',
  'Matt black': '3a3a3c',
  Honed: 'a9a69f',
  Polished: '8d9499',
  Sand: 'c9ae84',
  Sage: '879b7a',
  Charcoal: '55595e',
  Terracotta: 'b9633f',
};

/** A drawing of the piece in the colour of its finish. */
export function pictureOf(piece: string, finish: string): string | null {
  // Order decides where several patterns fit: a Sofa Bed is a sofa, a Bedside Table has drawers,
  // and a Table Lamp is a lamp, not a table. A piece that fits none gets null, so a new type may
  // need a pattern of its own.
  const drawing = LIKENESSES.find(([names]) => names.test(piece))?.[1];
  return drawing ? pictureAddress(drawing, COLORS[finish] ?? '999999') : null;
}
