import { Asset } from 'expo-asset';
import { asPrinted } from './asPrinted';
import type { Code, CodeFormat } from './Camera.types';

const NAMES = {
  qr: 'qr_code',
  ean13: 'ean_13',
  ean8: 'ean_8',
  code128: 'code_128',
  code39: 'code_39',
  code93: 'code_93',
  upc_a: 'upc_a',
  upc_e: 'upc_e',
} as const;

let reader: ReturnType<typeof loadReader> | undefined;

/**
 * Loads the barcode reader with the first scan. Its WebAssembly file comes from the app; without `locateFile` the package would
 * fetch it from a public server.
 */
async function loadReader() {
  const { BarcodeDetector, prepareZXingModule } = await import('barcode-detector/ponyfill');
  const { uri } = Asset.fromModule(require('zxing-wasm/reader/zxing_reader.wasm'));
  prepareZXingModule({ overrides: { locateFile: () => uri } });
  return BarcodeDetector;
}

/** Reads the codes in the camera's present picture, in a browser. Phones read them in their own camera view. */
export async function readCodes(video: HTMLVideoElement, formats: CodeFormat[]): Promise<Code[]> {
  reader ??= loadReader();
  const Reader = await reader.catch((error) => {
    reader = undefined;
    throw error;
  });
  const found = await new Reader({ formats: formats.map((format) => NAMES[format]) }).detect(video);
  return found.flatMap(({ rawValue, format: name }) => {
    const format = (Object.keys(NAMES) as CodeFormat[]).find((one) => NAMES[one] === name);
    return format ? [asPrinted({ text: rawValue, format }, formats)] : [];
  });
}
