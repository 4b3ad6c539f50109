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
/** Each row of pixels begins with the number of its filter: 0, none. */
const ROW = 1 + SIDE * 3;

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
        const at = (top + down) * ROW + 1 + (left + across) * 3;
        for (let channel = 0; channel < 3; channel++) {
          pixels[at + channel] =
            (box.color[channel] ?? 0) * cover + (pixels[at + channel] ?? 0) * (1 - cover);
        }
      }
    }
  }
  const head = Buffer.concat([word(SIDE), word(SIDE), Buffer.from([8, 2, 0, 0, 0])]);
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    chunk('IHDR', head),
    chunk('IDAT', deflateSync(pixels)),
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
