import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import { grouped } from '../overview/formats';

export interface SummaryBreakdownEntry {
  key: string;
  label: string;
  n: number;
  amount?: number | null;
}

export interface SummaryDetailItem {
  product_id?: string | null;
  name: string;
  quantity?: number | null;
  amount?: number | null;
}

export interface SummaryDetailRow {
  id: string;
  title: string;
  subtitle: string;
  meta?: string | null;
  status?: string | null;
  date?: string | null;
  amount?: number | null;
  /** Still due. */
  balance?: number | null;
  items: SummaryDetailItem[];
  /** How many product lines are left out of `items`. */
  item_overflow: number;
  /** The record's own screen, and the param that carries its id. */
  route: string;
  route_param: string;
  customer_id?: string | null;
}

/** The records behind a figure: the latest `shown` of `total`. */
export interface SummaryDetail {
  label: string;
  total: number;
  shown: number;
  breakdown: SummaryBreakdownEntry[];
  rows: SummaryDetailRow[];
  claim_id: string | null;
}

export async function fetchCrmSummaryDetail(
  companyId: string,
  metric: string,
  from: string,
  to: string,
): Promise<SummaryDetail> {
  const detail = await dataOf<SummaryDetail>(
    supabase.rpc('crm_summary_detail', { p_company_id: companyId, p_metric: metric, p_from: from, p_to: to }),
    `crm_summary_detail:${metric}`,
  );
  // Where none of the records fall into groups it is null.
  return { ...detail, breakdown: detail.breakdown ?? [] };
}

export const capNote = ({ shown, total }: SummaryDetail) =>
  shown >= total ? null : `Showing the latest ${shown} of ${grouped(Math.round(total))}`;
