import { setting } from '@/app/settings';
import type { ProductRecord } from '../records';

/** A code on a computer's screen that asks this phone to photograph a document. */
export interface CaptureSessionLink {
  session?: string;
  company?: string;
}

/** Null for any other text, which names a product. A link that can't be decoded has no session. */
export function readCaptureLink(text: string): CaptureSessionLink | null {
  if (!text.startsWith('vorka://capture')) return null;
  const parameter = (name: string) => {
    const value = new RegExp(`[?&]${name}=([^&]+)`).exec(text)?.[1];
    return value && decodeURIComponent(value);
  };
  try {
    return { session: parameter('session'), company: parameter('company') };
  } catch {
    return {};
  }
}

const imageOf = (content: string, side: number) =>
  `${setting('qrImageUrl')}/v1/create-qr-code/?size=${side}x${side}&data=${encodeURIComponent(content)}`;

/** The picture of a product's own code, which the scanner resolves like any other. */
export const productQrImage = (product: Pick<ProductRecord, 'id' | 'sku' | 'barcode' | 'qr_code_url'>) =>
  product.qr_code_url || imageOf(product.barcode || product.sku || product.id, 200);

export const generateProductQR = async (qrData: string) => ({ qrData, qrUrl: imageOf(qrData, 300) });
