/** No screen uses this file yet. */

import { getCurrentCompanyId, supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { requireCompany } from '@/app/backend/ownCompany';

/** A row of the view `oc_invoice_summary`: what an operating company invoiced in this fiscal year. */
interface OCInvoiceSummary {
  company_id: string;
  operating_company_id: string;
  oc_name: string;
  current_fy_turnover: number;
  annual_turnover_limit: number;
  /** Percent of the limit. */
  turnover_percentage: number;
  threshold_warning: boolean;
}

export async function fetchOCInvoiceSummary(): Promise<OCInvoiceSummary[]> {
  const { data, error } = await supabase
    .from('oc_invoice_summary')
    .select()
    .eq('company_id', requireCompany());
  if (error) throw failedTo('fetch OC summary', error);
  return data;
}

/** The operating companies that come close to the turnover they may reach. */
export async function getOCTurnoverWarnings() {
  const companyId = getCurrentCompanyId();
  if (!companyId) return { hasWarnings: false, warnings: [] };
  const { data, error } = await supabase
    .from('oc_invoice_summary')
    .select()
    .match({ company_id: companyId, threshold_warning: true })
    .returns<OCInvoiceSummary[]>();
  if (error) console.error('Error fetching OC warnings:', error);
  const warnings = (data ?? []).map((row) => ({
    ocId: row.operating_company_id,
    ocName: row.oc_name,
    currentTurnover: row.current_fy_turnover,
    limit: row.annual_turnover_limit,
    percentage: row.turnover_percentage,
  }));
  return { hasWarnings: warnings.length > 0, warnings };
}

/** What an operating company prints at the head of its invoices, or null when it can't be read. */
export async function getOCInvoiceDetails(operatingCompanyId: string) {
  const { data } = await supabase
    .from('operating_companies')
    .select(
      'gstin, legal_name, address_line1, address_line2, city, state, state_code, postal_code, invoice_prefix',
    )
    .eq('id', operatingCompanyId)
    .single();
  if (!data) return null;
  const address = [data.address_line1, data.address_line2, data.city, data.state, data.postal_code];
  return {
    gstin: data.gstin as string | null,
    legal_name: data.legal_name as string | null,
    address: address.filter(Boolean).join(', '),
    state: data.state as string | null,
    state_code: data.state_code as string | null,
    invoice_prefix: (data.invoice_prefix as string) || 'INV',
  };
}

export async function generateOCInvoiceNumber(operatingCompanyId: string): Promise<string> {
  const { data, error } = await supabase.rpc('generate_oc_invoice_number', {
    p_operating_company_id: operatingCompanyId,
  });
  if (!error && data) return data;
  console.error('Error generating OC invoice number:', error);
  return `INV-${String(Date.now()).slice(-8)}`;
}
