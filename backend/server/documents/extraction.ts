/*
 * Extracts what can be read from one uploaded document and writes it back for review. `extract`
 * fetches the picture, has `sampleIn` search it for the code of a sample invoice, and has
 * `issuesOf` compare the result with the suppliers and bills already known. The barcode reader is
 * loaded at the first picture and shared from then on.
 */
import { readFileSync } from 'node:fs';
import type { DocumentValidationIssue } from '@/payables/records';
import { storedObject } from '../objects/objectStorage';
import type { Database } from '../postgres/database';
import { billOfInvoice, findSupplier } from './posting';
import { fieldsOf, invoiceIn, type SampleInvoice } from './sampleCode';

const READS_NO_PRINT: DocumentValidationIssue = {
  field: 'document',
  issue:
    'This backend reads no print, only the code on its sample invoices. Please enter the fields by hand.',
  severity: 'warning',
};

/**
 * Reads a document that is "processing" and hands it to a reviewer. Only the code of a sample invoice can be read here; any other
 * picture arrives with empty fields. False when its file is missing or the document has moved on.
 */
export async function extract(db: Database, documentId: string): Promise<boolean> {
  const began = Date.now();
  const [paper] = await db.query<{ company_id: string; file_path: string }>(
    `select company_id, file_path from document_uploads where id = $1 and status = 'processing'`,
    [documentId],
  );
  if (!paper) return false;
  const file = await storedObject(db, paper.file_path);
  const invoice = file ? await sampleIn(file.content) : null;
  const issues = invoice ? await issuesOf(db, paper.company_id, invoice) : [READS_NO_PRINT];
  // The status is asked for again, because reading takes time: if the document has left
  // `processing` meanwhile, nothing is overwritten and the answer is false.
  const written = await db.query(
    `update document_uploads set status = $2, document_type = $3, extracted_data = $4, validation_issues = $5,
       confidence_score = $6, processed_at = now(), processing_time_ms = $7, safe_to_post = false
     where id = $1 and status = 'processing' returning id`,
    [
      documentId,
      file ? 'review' : 'failed',
      invoice ? 'purchase_invoice' : 'unknown',
      invoice ? fieldsOf(invoice) : {},
      JSON.stringify(
        file ? issues : [{ field: 'file', issue: 'The picture was not stored.', severity: 'error' }],
      ),
      invoice ? 1 : 0,
      Date.now() - began,
    ],
  );
  return !!file && written.length > 0;
}

/**
 * Holds the promise rather than the finished reader, so documents read at the same moment wait for
 * one load.
 */
let reader: ReturnType<typeof loadReader> | undefined;

/** From the package's own file: left alone, it would go to a public network. */
async function loadReader() {
  const { prepareZXingModule, readBarcodes } = await import('zxing-wasm/reader');
  const program = readFileSync(require.resolve('zxing-wasm/reader/zxing_reader.wasm'));
  // This has to come before the first reading, which would otherwise fetch the program itself.
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(program).buffer } });
  return readBarcodes;
}

async function sampleIn(picture: Uint8Array): Promise<SampleInvoice | null> {
  reader ??= loadReader();
  const codes = await (await reader)(picture, { formats: ['QRCode'], tryHarder: true });
  // Codes that are no sample invoice are passed over, and the first that is one counts.
  return codes.map(({ text }) => invoiceIn(text)).find(Boolean) ?? null;
}

/**
 * At most one issue comes back. The supplier is looked up first, since a bill is searched under
 * its id.
 */
async function issuesOf(db: Database, companyId: string, { vendor, number }: SampleInvoice) {
  const supplier = await findSupplier(db, companyId, vendor);
  if (!supplier) return [{ field: 'vendor', issue: 'No supplier has this name.', severity: 'warning' }];
  const bill = await billOfInvoice(db, supplier.id, number);
  if (!bill) return [];
  return [{ field: 'number', issue: `This invoice is already billed as ${bill}.`, severity: 'error' }];
}
