import { crc32, deflateSync } from 'node:zlib';

/** A box with rounded corners on a canvas of 100 by 100. */
export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
  /** Red, green and blue, each from 0 to 255. */
  color: number[];
}

const SIDE = 300;
const SCALE = SIDE / 100;
const ROW = SIDE * 3;

/** Paints the boxes one over the other. A PNG, since a phone's image view shows no SVG. */
export function paint(boxes: Box[]): Buffer {
  const pixels = Buffer.alloc(ROW * SIDE);
  for (const box of boxes) {
    const [halfWidth, halfHeight] = [(box.width * SCALE) / 2, (box.height * SCALE) / 2];
    const radius = Math.min(box.radius * SCALE, halfWidth, halfHeight);
    const [left, top] = [Math.round(box.x * SCALE), Math.round(box.y * SCALE)];
    for (let down = 0; down < halfHeight * 2; down++) {
      const beyondY = Math.max(0, Math.abs(down + 0.5 - halfHeight) - halfHeight + radius);
      for (let across = 0; across < halfWidth * 2; across++) {
        const beyondX = Math.max(0, Math.abs(across + 0.5 - halfWidth) - halfWidth + radius);
        const cover =
          beyondX && beyondY ? Math.min(1, Math.max(0, radius + 0.5 - Math.hypot(beyondX, beyondY))) : 1;
        const at = (top + down) * ROW + (left + across) * 3;
        for (let channel = 0; channel < 3; channel++) {
          pixels[at + channel] =
            (box.color[channel] ?? 0) * cover + (pixels[at + channel] ?? 0) * (1 - cover);
        }
      }
    }
  }
  return asPng(pixels, SIDE, SIDE);
}

/** Pixels have one byte each where the picture is grey, or three for red, green and blue. */
export function asPng(pixels: Uint8Array, width: number, height: number): Buffer {
  const row = pixels.length / height;
  // Each row begins with the number of its filter: 0, none.
  const rows = Buffer.alloc((1 + row) * height);
  for (let y = 0; y < height; y++) rows.set(pixels.subarray(y * row, (y + 1) * row), y * (1 + row) + 1);
  const isGrey = row === width;
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', Buffer.concat([word(width), word(height), Buffer.from([8, isGrey ? 0 : 2, 0, 0, 0])])),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function word(number: number) {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(number);
  return bytes;
}

function chunk(kind: string, data: Buffer) {
  const named = Buffer.concat([Buffer.from(kind), data]);
  return Buffer.concat([word(data.length), named, word(crc32(named))]);
}
