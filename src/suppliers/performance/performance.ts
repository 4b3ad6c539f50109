/** No screen uses this file yet. */

import { supabase } from '@/app/backend/client';
import { commitRecord } from '@/app/backend/commit/commitRecord';
import { newId } from '@/app/backend/ids';
import { getUserAndCompany } from '@/app/backend/ownCompany';
import { readAll } from '@/app/backend/readAll';

/**
 * What a caller enters; the company and the user are added on recording. The end of the period is
 * required, because the figures are sorted by it.
 */
interface MetricInput {
  supplier_id: string;
  metric_type: string;
  metric_value: number;
  period_start?: string | null;
  period_end: string;
  notes?: string | null;
}

/**
 * Required only takes away the question marks, so the start of the period and the notes can still
 * be null in a row.
 */
interface SupplierPerformanceRecord extends Required<MetricInput> {
  id: string;
  company_id: string;
  recorded_by: string | null;
}

/** A supplier's measured figures, such as the share of deliveries on time; the latest period first. */
export const fetchSupplierPerformance = (supplierId: string, metricType?: string) =>
  readAll<SupplierPerformanceRecord>(() =>
    supabase
      .from('supplier_performance')
      .select()
      .match({ supplier_id: supplierId, ...(metricType && { metric_type: metricType }) })
      .order('period_end', { ascending: false }),
  );

/**
 * The metric is spread first, so the id, company and user set after it win over any fields of the
 * same name. Without an id from the caller, each call makes a new one and so records another
 * figure.
 */
export async function recordPerformanceMetric(metric: MetricInput, id = newId()) {
  const { userId, companyId } = getUserAndCompany();
  const entered = { ...metric, id, company_id: companyId, recorded_by: userId };
  const subject = ['metric_type', 'metric_value', 'period_end'];
  return (await commitRecord<SupplierPerformanceRecord>({ table: 'supplier_performance', entered, subject }))
    .row;
}
