import { QR_PREFIX } from '../pictures/qrImages';
import type { Database } from '../postgres/database';
import type { Service } from '../service';
import type { SampleInvoice } from './sampleCode';
import { drawInvoice } from './samplePicture';

const PREFIX = '/sample-invoices';

/** Stands in for the suppliers' paper and for the office's computer: invoices to photograph, and the codes of waiting forms. */
export const sampleInvoices: Service = {
  prefix: PREFIX,
  async handle(request, { db }) {
    const name = new URL(request.url).pathname.slice(PREFIX.length + 1);
    const samples = await samplesOf(db);
    if (!name) return overview(db, samples);
    const sample = samples.find(({ id }) => `${id}.png` === name);
    if (!sample) return new Response('No such invoice', { status: 404 });
    return new Response(new Uint8Array(drawInvoice(sample.invoice)), {
      headers: { 'content-type': 'image/png' },
    });
  },
};

/** The invoice that its supplier would send for each receipt that waits for a bill, under the receipt's id. */
const samplesOf = (db: Database) =>
  db.query<{ id: string; invoice: SampleInvoice }>(
    `select receipt.id, jsonb_strip_nulls(jsonb_build_object('vendor', supplier.name, 'number', replace(grn_number, 'GRN', 'SI'),
       'date', receipt_date, 'order', po_number, 'currency', company.currency, 'taxPercent', coalesce(max(line.tax_percent), 0),
       'lines', jsonb_agg(jsonb_build_array(coalesce(line.description, 'Item'), accepted_qty, coalesce(unit_price, 0))
         order by line.created_at))) as invoice
     from goods_receipts receipt
     join companies company on company.id = receipt.company_id
     join suppliers supplier on supplier.id = receipt.supplier_id
     join goods_receipt_items line on line.goods_receipt_id = receipt.id and accepted_qty > 0
     left join purchase_orders purchase on purchase.id = receipt.purchase_order_id
     where receipt.status = 'approved' and vendor_bill_id is null
     group by receipt.id, company.id, supplier.id, purchase.id having count(*) <= 6
     order by company.currency, receipt_date desc, receipt.id limit 100`,
  );

async function overview(db: Database, samples: { id: string }[]) {
  const forms = await db.query<{ id: string }>(
    `select id from capture_sessions where status = 'waiting' order by id limit 3`,
  );
  const codes = forms.map(({ id }) => {
    const link = encodeURIComponent(`vorka://capture?session=${id}`);
    return `<img alt="Capture link" src="${QR_PREFIX}/v1/create-qr-code/?size=240x240&data=${link}">`;
  });
  const papers = samples.map(
    ({ id }) => `<a href="${PREFIX}/${id}.png"><img alt="Invoice" width="350" src="${PREFIX}/${id}.png"></a>`,
  );
  return new Response(
    `<!doctype html><meta charset="utf-8"><title>Sample invoices</title><body style="font-family:sans-serif;background:#eee">
     <h1>Forms that wait for a photo</h1>${codes.join(' ') || 'None.'}<h1>Sample invoices</h1>${papers.join(' ') || 'None.'}`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  );
}
