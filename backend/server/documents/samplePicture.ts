import bwipjs from 'bwip-js/node';
import { asPng } from '../pictures/png';
import { codeOf, fieldsOf, type SampleInvoice } from './sampleCode';

const WIDTH = 700;
const HEIGHT = 980;
const MARGIN = 44;

/** A sample invoice as a PNG: its figures in print for people, and in a code for the backend. */
export function drawInvoice(invoice: SampleInvoice): Buffer {
  const page = new Uint8Array(WIDTH * HEIGHT).fill(255);
  const { line_items, subtotal, tax_amount, total_amount } = fieldsOf(invoice);
  const row = (label: string, amount: number) =>
    label.slice(0, 38).padEnd(38) + amount.toFixed(2).padStart(12);
  print(page, invoice.vendor, 76, 26);
  [
    `Sample invoice ${invoice.number}`,
    `${invoice.date}   ${invoice.order ?? ''}`,
    '',
    ...line_items.map((line) => row(`${line.quantity} x ${line.description}`, line.line_total)),
    '',
    row('Subtotal', subtotal),
    row(`Tax ${invoice.taxPercent}%`, tax_amount),
    row(`Total ${invoice.currency}`, total_amount),
  ].forEach((text, index) => void print(page, text, 124 + 28 * index, 16));
  stamp(page, codeOf(invoice));
  return asPng(page, WIDTH, HEIGHT);
}

function print(page: Uint8Array, text: string, baseline: number, size: number) {
  const font = bwipjs.FontLib.lookup('OCR-B');
  [...text].forEach((letter, place) => {
    const glyph = bwipjs.FontLib.getglyph(font, letter.charCodeAt(0), size, size);
    if (!glyph?.pixels) return;
    const left = MARGIN + Math.round(place * size * 0.75) + glyph.left;
    if (left + glyph.width > WIDTH) return;
    for (let y = 0; y < glyph.height; y++)
      for (let x = 0; x < glyph.width; x++)
        page[(baseline - glyph.top + y) * WIDTH + left + x] = 255 - (glyph.pixels[y * glyph.width + x] ?? 0);
  });
}

function stamp(page: Uint8Array, text: string) {
  const [code] = bwipjs.raw('qrcode', text, '');
  if (!code || 'sbs' in code) throw new Error('The invoice makes no code.');
  const scale = Math.floor(440 / code.pixx);
  const side = code.pixx * scale;
  const corner = (HEIGHT - MARGIN - side) * WIDTH + ((WIDTH - side) >> 1);
  for (let y = 0; y < side; y++)
    for (let x = 0; x < side; x++)
      if (code.pixs[Math.floor(y / scale) * code.pixx + Math.floor(x / scale)])
        page[corner + y * WIDTH + x] = 0;
}
