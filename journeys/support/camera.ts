/*
 * Paints a QR code or barcode square by square into a grey frame and hands it to `showPicture`,
 * whose film the fake camera plays.
 */
import bwipjs from 'bwip-js';
import type { CodeFormat } from '@/platform/camera/Camera.types';
import { HEIGHT, showPicture, WIDTH } from './fakeCamera';

/** Holds a code before the camera of every open phone, until another one or `takeCodeAway`. */
export function holdCode(text: string, format: CodeFormat = 'qr') {
  const rows = modulesOf(text, format);
  const columns = rows[0]?.length ?? 0;
  // At least 12 squares of plain background stay at either side, as a scanner needs a quiet edge.
  // A QR code of 21 columns gives 480 / 45, so 10, capped at 8 pixels a square.
  const size = Math.min(8, Math.floor((format === 'qr' ? HEIGHT : WIDTH) / (columns + 24)));
  if (size < 1) throw new Error(`"${text}" is too long to fit before the camera.`);
  const height = format === 'qr' ? size : 200;
  const left = (WIDTH - columns * size) >> 1;
  const top = (HEIGHT - rows.length * height) >> 1;
  const grey = Buffer.alloc(WIDTH * HEIGHT, 235);
  for (let y = 0; y < rows.length * height; y++)
    for (let x = 0; x < columns * size; x++)
      if (rows[Math.floor(y / height)]?.[Math.floor(x / size)]) grey[(top + y) * WIDTH + left + x] = 16;
  showPicture(grey);
}

export const takeCodeAway = () => showPicture();

/** The code's smallest squares, 1 for a dark one; a barcode has one row. */
function modulesOf(text: string, format: CodeFormat): number[][] {
  const kind = format === 'qr' ? 'qrcode' : format.replace('_', '');
  const [code] = bwipjs.raw(kind, text, format === 'code93' ? 'includecheck' : '');
  if (!code) throw new Error(`"${text}" makes no ${format}.`);
  // Widths alternate between bar and space, beginning with a bar: 2, 1, 3 becomes 1 1 0 1 1 1.
  if ('sbs' in code) return [code.sbs.flatMap((width, index) => Array(width).fill(1 - (index % 2)))];
  return Array.from({ length: code.pixy }, (_, row) =>
    code.pixs.slice(row * code.pixx, (row + 1) * code.pixx),
  );
}
