import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { failedTo, fallBackOn, isNoRow, isOutcomeUnknown } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { ownRow, requireCompany } from '@/app/backend/ownCompany';
import { dataOf, trying } from '@/app/backend/requests';
import { insertOnce } from '@/app/backend/writing/insertOnce';
import { readCompanyColumns } from '@/app/company/companyRow';
import { deviceToday } from '@/app/company/tenantClock';
import { fiscalYearStart } from '../fiscalYear';
import type { OperatingCompanyRecord } from '../records';

/** What a form fills in; the backend and the rules below keep the other columns. */
const GIVEN_COLUMNS = [
  'name',
  'code',
  'legal_name',
  'gstin',
  'pan',
  'tan',
  'bank_name',
  'bank_account_number',
  'bank_ifsc_code',
  'bank_branch',
  'address_line1',
  'address_line2',
  'city',
  'state',
  'state_code',
  'postal_code',
  'email',
  'phone',
] as const;

/** Whether the company runs several legal entities. */
export async function isMultiEntityEnabled(companyId = getCurrentCompanyId()): Promise<boolean> {
  return !!companyId && readMultiEntity(companyId).catch(() => false);
}

/** The same for a posting, which must not take a lost network for a no. */
export async function readMultiEntity(companyId: string): Promise<boolean> {
  const data = await readCompanyColumns<{ multi_entity_enabled: boolean | null }>(
    companyId,
    'multi_entity_enabled',
  );
  return data?.multi_entity_enabled ?? false;
}

/** The company's default, or null; two defaults count as none. */
export async function fetchDefaultOperatingCompany(): Promise<OperatingCompanyRecord | null> {
  const { data, error } = await supabase
    .from('operating_companies')
    .select()
    .match({ company_id: requireCompany(), is_default: true, is_active: true })
    .single()
    .retry(true);
  if (error && !isNoRow(error)) throw failedTo('fetch default operating company', error);
  return data;
}

export const fetchOperatingCompanies = async () => list({ company_id: requireCompany() });
export const fetchActiveOperatingCompanies = async () =>
  list({ company_id: requireCompany(), is_active: true });

async function list(match: object): Promise<OperatingCompanyRecord[]> {
  const { data, error } = await supabase
    .from('operating_companies')
    .select()
    .match(match as Record<string, unknown>)
    .order('is_default', { ascending: false })
    .order('name');
  if (error) throw failedTo('fetch operating companies', error);
  return data;
}

/** Fails with "no row" for one that the company doesn't have. */
export const readOperatingCompany = async (id: string) =>
  dataOf<OperatingCompanyRecord>(supabase.from('operating_companies').select().match(ownRow(id)).single());

export async function fetchOperatingCompanyById(id: string): Promise<OperatingCompanyRecord | null> {
  requireCompany();
  return trying('fetch operating company', () =>
    readOperatingCompany(id).catch(fallBackOn(isNoRow, () => null)),
  );
}

/** A new one of the signed-in company with these columns, written once also when the answer gets lost. */
export async function insertOperatingCompany(columns: Partial<OperatingCompanyRecord>) {
  const row = { ...columns, ...ownRow(columns.id ?? newId()), created_by: getCurrentUserId() };
  const insert = () => insertOnce<OperatingCompanyRecord>('operating_companies', row);
  return row.is_default ? asOnlyDefault(row.company_id, null, insert) : insert();
}

export async function createOperatingCompany(
  input: Partial<OperatingCompanyRecord>,
): Promise<OperatingCompanyRecord> {
  requireCompany();
  const row = {
    ...Object.fromEntries(GIVEN_COLUMNS.map((column) => [column, input[column]])),
    tax_regime: input.tax_regime || 'presumptive',
    presumptive_tax_rate: input.presumptive_tax_rate || 6,
    annual_turnover_limit: input.annual_turnover_limit || 20_000_000,
    turnover_warning_threshold: input.turnover_warning_threshold || 80,
    country: input.country || 'India',
    invoice_prefix: input.invoice_prefix || input.code,
    invoice_sequence: 0,
    current_fy_start: fiscalYearStart(deviceToday()),
    current_fy_turnover: 0,
    is_active: input.is_active ?? true,
    is_default: input.is_default ?? false,
  };
  return trying('create operating company', () => insertOperatingCompany(row));
}

export async function updateOperatingCompany(
  id: string,
  changes: Partial<OperatingCompanyRecord>,
): Promise<OperatingCompanyRecord> {
  const companyId = requireCompany();
  const update = () => change(id, companyId, changes);
  return trying('update operating company', () =>
    changes.is_default ? asOnlyDefault(companyId, id, update) : update(),
  );
}

export async function deleteOperatingCompany(id: string): Promise<void> {
  const { error } = await supabase
    .from('operating_companies')
    .delete()
    .match({ id, company_id: requireCompany() });
  if (error) throw failedTo('delete operating company', error);
}

/** The row stays. */
export async function switchOffOperatingCompany(id: string): Promise<void> {
  await supabase.from('operating_companies').update({ is_active: false }).match(ownRow(id)).throwOnError();
}

export async function setDefaultOperatingCompany(id: string): Promise<void> {
  const companyId = requireCompany();
  await trying('set default operating company', () =>
    asOnlyDefault(companyId, id, () => change(id, companyId, { is_default: true })),
  );
  const { error } = await supabase
    .from('companies')
    .update({ default_operating_company_id: id, updated_at: nowIso() })
    .eq('id', companyId);
  if (error) console.error('Error noting the default operating company:', error);
}

async function change(id: string, companyId: string, changes: Partial<OperatingCompanyRecord>) {
  const { data } = await supabase
    .from('operating_companies')
    .update({ ...changes, updated_at: nowIso() })
    .match({ id, company_id: companyId })
    .select()
    .single()
    .throwOnError();
  return data;
}

/**
 * Writes the company's new default, an existing row or one to come. The others lose the mark first, since a company with two
 * defaults has none, and get it back when the write is refused.
 */
async function asOnlyDefault<T>(companyId: string, id: string | null, write: () => Promise<T>): Promise<T> {
  const table = () => supabase.from('operating_companies');
  if (id) await table().select('id').match({ id, company_id: companyId }).single().throwOnError();
  const others = table()
    .update({ is_default: false, updated_at: nowIso() })
    .match({ company_id: companyId, is_default: true });
  const { data: cleared } = await (id ? others.neq('id', id) : others).select('id').throwOnError();
  try {
    return await write();
  } catch (error) {
    const ids = cleared.map((row) => row.id);
    if (!isOutcomeUnknown(error)) await table().update({ is_default: true }).in('id', ids);
    throw error;
  }
}
