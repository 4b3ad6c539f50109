import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';

export interface Visit {
  companyId: string;
  salesmanId: string;
  customerId: string | null;
}

export interface OpenSession {
  id: string;
  session_number: string;
  opportunity_id: string | null;
  customer_id: string | null;
  products_scanned: number | null;
  products_added_to_bucket: number | null;
}

/** The salesperson's running sessions with this customer, or with nobody named. By them a start is known whose answer got lost. */
export function readOpenSessions({ companyId, salesmanId, customerId }: Visit) {
  const open = supabase
    .from('sales_sessions')
    .select('id, session_number, opportunity_id, customer_id, products_scanned, products_added_to_bucket')
    .match({ company_id: companyId, salesman_id: salesmanId, status: 'active' });
  return dataOf<OpenSession[]>(
    customerId ? open.eq('customer_id', customerId) : open.is('customer_id', null),
  );
}
