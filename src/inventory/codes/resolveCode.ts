import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';

export type ScanContext = 'general' | 'sales' | 'warehouse';

/** What `resolve_qr_scan` answers. */
export interface QrScanResult {
  success: boolean;
  message?: string;
  productId?: string;
  name?: string;
  brand?: string;
  sku?: string;
  barcode?: string;
  category?: string;
  subcategory?: string;
  material?: string;
  finish?: string;
  style?: string;
  sizeName?: string;
  hsnCode?: string;
  taxRate?: number;
  costPrice?: number;
  /** In percent. */
  margin?: number;
  sellingPrice?: number;
  mrp?: number;
  supplierName?: string;
  description?: string;
  imageUrl?: string;
  inventory?: {
    inStock?: boolean;
    availableQuantity?: number;
    quantity?: number;
    reservedQuantity?: number;
    warehouse?: string;
    /** The shelf or bin in the warehouse. */
    location?: string;
  };
  scanContext?: string;
  availableActions?: unknown[];
}

interface Scan {
  /** A barcode, a SKU or a product's id, exactly as read. */
  qrIdentifier: string;
  scanContext?: string;
}

export const NOT_FOUND = 'Product not found';

/** Asks the backend which product has this code. For an unknown code the answer is null, or its message is `NOT_FOUND`. */
export async function resolveCode({
  qrIdentifier,
  scanContext = 'general',
}: Scan): Promise<QrScanResult | null> {
  const [companyId, userId] = [getCurrentCompanyId(), getCurrentUserId()];
  if (!companyId) throw new Error('No company context. Please log in again.');
  if (!userId) throw new Error('Not authenticated. Please log in.');
  const { data } = await supabase
    .rpc('resolve_qr_scan', {
      p_qr_identifier: qrIdentifier,
      p_user_id: userId,
      p_company_id: companyId,
      p_scan_context: scanContext,
    })
    .throwOnError();
  console.log('[QR_SCAN]', data);
  return data;
}

/** The same for the scanner: a failure is answered with its message, not thrown. */
export async function scanQRCode(scan: Scan): Promise<QrScanResult> {
  const failure = (message: string): QrScanResult => ({
    success: false,
    message,
    sellingPrice: 0,
    mrp: 0,
    taxRate: 0,
    scanContext: scan.scanContext ?? 'general',
    availableActions: [],
  });
  try {
    return (await resolveCode(scan)) || failure(NOT_FOUND);
  } catch (error) {
    console.error('QR scan error:', error);
    return failure(messageOf(error, 'QR scan failed'));
  }
}
