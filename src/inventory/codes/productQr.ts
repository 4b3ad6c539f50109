import { setting } from '@/app/settings';
import type { ProductRecord } from '../records';

const imageOf = (content: string, side: number) =>
  `${setting('qrImageUrl')}/v1/create-qr-code/?size=${side}x${side}&data=${encodeURIComponent(content)}`;

/** The address of a picture of the product's QR code. The code holds its barcode, SKU or id, by which the scanner finds it. */
export const productQrImage = (product: Pick<ProductRecord, 'id' | 'sku' | 'barcode' | 'qr_code_url'>) =>
  product.qr_code_url || imageOf(product.barcode || product.sku || product.id, 200);

/** No screen uses it yet. */
export const generateProductQR = async (qrData: string) => ({ qrData, qrUrl: imageOf(qrData, 300) });
