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

/** Asks the backend which product has this code. Never throws: a failure is answered with its message. */
export async function scanQRCode({ qrIdentifier, scanContext = 'general' }: Scan): Promise<QrScanResult> {
  try {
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
    if (!data) throw new Error(NOT_FOUND);
    return data;
  } catch (error) {
    console.error('QR scan error:', error);
    return {
      success: false,
      message: messageOf(error, 'QR scan failed'),
      sellingPrice: 0,
      mrp: 0,
      taxRate: 0,
      scanContext,
      availableActions: [],
    };
  }
}
