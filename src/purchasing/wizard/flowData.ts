/*
 * Gathers in one read what the receiving wizard starts from, for a new receipt of an order or for
 * a draft that is resumed. The draft is read first, because it decides which order is meant;
 * order, lines and the draft's own records then load side by side. Photo addresses and warehouses
 * come last, since they depend on those results. Anything that rules out receiving is thrown as a
 * message for the screen.
 */
import { getCapabilityPresentation } from '@/operations/capabilities/capabilityPresentation';
import { getGRNDocuments, getGRNDocumentUrl } from '../receipts/evidence';
import { getGoodsReceiptItems } from '../receipts/receiptLines';
import { getGoodsReceipt } from '../receipts/receipts';
import {
  getPurchaseOrderItemsForGRN,
  getReceivablePurchaseOrders,
  getWarehouseOptions,
} from '../receipts/receivableOrders';
import { getGRNLinkedDocument } from '../receipts/scannedDocuments';
import type { GrnDocumentRecord } from '../records';

interface ReceiveParams {
  poId?: string;
  /** A draft to resume; it wins over `poId`. */
  grnId?: string;
}

export type ReceiveFlowData = Awaited<ReturnType<typeof loadReceiveFlow>>;

export async function loadReceiveFlow(companyId: string, params: ReceiveParams) {
  const grn = params.grnId ? await readDraft(companyId, params.grnId) : null;
  const poId = grn?.purchase_order_id ?? params.poId;
  if (!poId) throw new Error('No purchase order was passed to this screen.');

  // The inner brackets take the first order found, or undefined if this one is not receivable.
  // Without a draft, its three reads are replaced by empty values.
  const [[order], poItems, presentation, existingItems, documents, linkedDocument] = await Promise.all([
    getReceivablePurchaseOrders(companyId, poId),
    getPurchaseOrderItemsForGRN(companyId, poId),
    getCapabilityPresentation(companyId, 'receive_goods'),
    grn ? getGoodsReceiptItems(companyId, grn.id) : [],
    grn ? getGRNDocuments(companyId, grn.id) : [],
    grn?.linked_document_id ? getGRNLinkedDocument(companyId, grn.id) : null,
  ]);
  // A draft still opens after its order has stopped being receivable; the fields below then fall
  // back on what the draft holds.
  if (!order && !grn) throw new Error('This purchase order is no longer receivable (its status changed).');

  const poWarehouseId = grn?.warehouse_id ?? order?.warehouse_id ?? null;
  // Warehouses are read just where neither draft nor order names one; otherwise the list is empty.
  const [photoUrls, warehouses] = await Promise.all([
    signPhotos(documents),
    poWarehouseId ? [] : getWarehouseOptions(companyId),
  ]);
  return {
    grn,
    poId,
    poNumber: order?.po_number ?? grn?.purchase_order?.po_number ?? null,
    supplierId: order?.supplier_id ?? grn?.supplier_id ?? null,
    supplierName: order?.supplier_name ?? grn?.supplier?.name ?? null,
    poWarehouseId,
    poItems,
    existingItems,
    documents,
    linkedDocument,
    photoUrls,
    presentation,
    warehouses,
  };
}

async function readDraft(companyId: string, id: string) {
  const receipt = await getGoodsReceipt(companyId, id);
  if (!receipt) throw new Error('This receipt does not exist for your company.');
  // A submitted receipt must not be counted again. The message turns a status such as pending_qc
  // into "pending qc".
  if (receipt.status !== 'draft') {
    throw new Error(
      `This receipt is already ${receipt.status.replace('_', ' ')} — only draft receipts can be resumed.`,
    );
  }
  if (!receipt.purchase_order_id) {
    throw new Error(
      'This draft has no purchase order linked — resume is only supported for PO-based receipts.',
    );
  }
  return receipt;
}

/** A photo that gets no address is shown by its name, and signed when it is opened. */
async function signPhotos(documents: GrnDocumentRecord[]): Promise<Record<string, string | undefined>> {
  // Each photo catches its own failure, so one that can't be signed doesn't fail the whole load.
  const signed = documents
    .filter((document) => document.document_type === 'photo')
    .map(async ({ id, file_url }) => [id, await getGRNDocumentUrl(file_url).catch(() => undefined)]);
  return Object.fromEntries(await Promise.all(signed));
}
