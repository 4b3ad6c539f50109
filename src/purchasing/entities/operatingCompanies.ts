/** No screen uses this file yet. */

import {
  fetchActiveOperatingCompanies,
  fetchDefaultOperatingCompany,
  insertOperatingCompany,
  readOperatingCompany,
  setDefaultOperatingCompany as setDefault,
  switchOffOperatingCompany,
  updateOperatingCompany as update,
} from '@/accounting/entities/operatingCompanies';
import type { OperatingCompanyRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { requireCompany } from '@/app/backend/ownCompany';
import { dataOf } from '@/app/backend/requests';
import { sumBy } from '@/ui/amounts/sums';
import { NEWEST_FIRST } from '../requests';

export interface OperatingCompanyDashboardRow
  extends Pick<OperatingCompanyRecord, 'id' | 'company_id' | 'name' | 'is_default' | 'is_active'> {
  current_fy_turnover: number | null;
  threshold_status: 'ok' | 'warning' | 'exceeded';
}

export interface OperatingCompanyTurnoverRow {
  company_id: string;
  operating_company_id: string;
  period_start: string;
  /** "2025-26" */
  financial_year: string;
  turnover: number;
}

export const getOperatingCompanies = () => fetchActiveOperatingCompanies();
export const getDefaultOperatingCompany = () => fetchDefaultOperatingCompany();
export const setDefaultOperatingCompany = (id: string) => setDefault(id);

export const getOperatingCompany = (id: string) => readOperatingCompany(id);

/** Unlike the operation of the same name in accounting, it fills in no defaults. */
export const createOperatingCompany = (fields: Partial<OperatingCompanyRecord>) =>
  insertOperatingCompany(fields);

export const updateOperatingCompany = (id: string, fields: Partial<OperatingCompanyRecord>) =>
  update(id, { ...fields, company_id: undefined });

/** Switches it off; the row stays. */
export const deleteOperatingCompany = (id: string) => switchOffOperatingCompany(id);

export const getOperatingCompaniesDashboard = async () =>
  dataOf<OperatingCompanyDashboardRow[]>(
    supabase
      .from('operating_company_dashboard')
      .select()
      .eq('company_id', requireCompany())
      .order('is_default', { ascending: false })
      .order('name'),
  );

export async function getOperatingCompanyStats() {
  const rows = await getOperatingCompaniesDashboard();
  return {
    totalCompanies: rows.length,
    activeCompanies: rows.filter((row) => row.is_active).length,
    totalFYTurnover: sumBy(rows, (row) => row.current_fy_turnover),
    companiesAtRisk: rows.filter((row) => row.threshold_status === 'warning').length,
    companiesExceeded: rows.filter((row) => row.threshold_status === 'exceeded').length,
  };
}

export type OperatingCompanyStats = Awaited<ReturnType<typeof getOperatingCompanyStats>>;

export const getOperatingCompanyTurnover = async (id: string, year?: string) =>
  dataOf<OperatingCompanyTurnoverRow[]>(
    supabase
      .from('operating_company_turnover')
      .select()
      .match({
        company_id: requireCompany(),
        operating_company_id: id,
        ...(year && { financial_year: year }),
      })
      .order('period_start', NEWEST_FIRST),
  );
