/*
 * Checks which digits and format a widened UPC gets back, with one case for each short form of
 * UPC-E.
 */
import { asPrinted } from './asPrinted';

test.each([
  ['ean13', '0036000291452', 'upc_a', '036000291452'],
  ['ean13', '6291041500213', 'ean13', '6291041500213'],
  ['code128', '0036000291452', 'code128', '0036000291452'],
  ['upc_e', '0042100005264', 'upc_e', '04252614'],
  ['upc_e', '0012300000451', 'upc_e', '01234531'],
  ['upc_e', '0012340000053', 'upc_e', '01234543'],
  ['upc_e', '0012345000065', 'upc_e', '01234565'],
] as const)('%s %s is the %s %s', (format, text, printedFormat, printed) => {
  // `upc_a` has to be among the wanted formats, or the first case would stay an `ean13`.
  expect(asPrinted({ format, text }, ['ean13', 'upc_a', 'upc_e', 'code128'])).toEqual({
    format: printedFormat,
    text: printed,
  });
});
