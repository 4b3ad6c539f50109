import { getCurrentCompanyId, getCurrentUserId, supabase } from '@/app/backend/client';
import { always, commit } from '@/app/backend/commit/commit';
import { type Changed, insert, remove, update, updateAll, type Write } from '@/app/backend/commit/writes';
import { failedTo, fallBackOn, isNoRow } from '@/app/backend/failures';
import { nowIso } from '@/app/backend/nowIso';
import { ownCompany, ownRow, requireCompany } from '@/app/backend/ownCompany';
import { dataOf, trying } from '@/app/backend/requests';
import { readCompanyColumns } from '@/app/company/companyRow';
import { deviceToday } from '@/app/company/tenantClock';
import { fiscalYearStart } from '../fiscalYear';
import type { OperatingCompanyRecord } from '../records';

/** The columns that the form for an operating company (a legal entity of the company) fills in. */
const FORM_COLUMNS = [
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

/**
 * No screen uses it yet.
 * Whether the company runs several legal entities. Also false when that can't be read, so it is for screens only.
 */
export async function isMultiEntityEnabled(companyId = getCurrentCompanyId()): Promise<boolean> {
  return !!companyId && readMultiEntity(companyId).catch(() => false);
}

/**
 * The same for services that write, such as a posting. Throws when it can't be read: taken for a "no", the transaction would be booked
 * without its legal entity.
 */
export async function readMultiEntity(companyId: string): Promise<boolean> {
  const data = await readCompanyColumns<{ multi_entity_enabled: boolean | null }>(
    companyId,
    'multi_entity_enabled',
  );
  return data?.multi_entity_enabled ?? false;
}

/** The company's default operating company; null when none is marked as default, or more than one. */
export async function fetchDefaultOperatingCompany(): Promise<OperatingCompanyRecord | null> {
  const { data, error } = await supabase
    .from('operating_companies')
    .select()
    .match({ company_id: requireCompany(), is_default: true, is_active: true })
    .single();
  if (error && !isNoRow(error)) throw failedTo('fetch default operating company', error);
  return data;
}

/** No screen uses it yet. */
export const fetchOperatingCompanies = async () => list({ company_id: requireCompany() });
/** No screen uses it yet. */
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

/** Throws an error that `isNoRow` recognises when the company has no such operating company. */
export const readOperatingCompany = async (id: string) =>
  dataOf<OperatingCompanyRecord>(supabase.from('operating_companies').select().match(ownRow(id)).single());

/** No screen uses it yet. */
export async function fetchOperatingCompanyById(id: string): Promise<OperatingCompanyRecord | null> {
  requireCompany();
  return trying('fetch operating company', () =>
    readOperatingCompany(id).catch(fallBackOn(isNoRow, () => null)),
  );
}

/** Adds an operating company to the signed-in company. A new default takes the flag from the former one. */
export async function insertOperatingCompany(
  columns: Partial<OperatingCompanyRecord>,
): Promise<OperatingCompanyRecord> {
  const row = { ...columns, ...ownCompany(), created_by: getCurrentUserId() };
  const answers = await commit({ on: ['new', 'operating company'], typed: columns, counts: always }, [
    ...(row.is_default ? clearDefault() : []),
    insert('operating_companies', row),
  ]);
  return answers.at(-1) as OperatingCompanyRecord;
}

/** No screen uses it yet. */
export async function createOperatingCompany(
  input: Partial<OperatingCompanyRecord>,
): Promise<OperatingCompanyRecord> {
  requireCompany();
  const row = {
    ...Object.fromEntries(FORM_COLUMNS.map((column) => [column, input[column]])),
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

/** No screen uses it yet. */
export async function updateOperatingCompany(
  id: string,
  changes: Partial<OperatingCompanyRecord>,
): Promise<OperatingCompanyRecord> {
  requireCompany();
  return trying('update operating company', () => change(id, changes));
}

/** No screen uses it yet. */
export async function deleteOperatingCompany(id: string): Promise<void> {
  const own = ownRow(id);
  await trying('delete operating company', () =>
    commit({ on: ['operating_companies', id], typed: 'delete' }, [remove('operating_companies', own)]),
  );
}

/** Deactivates the operating company. Its row stays, since invoices and transactions name it. */
export async function switchOffOperatingCompany(id: string): Promise<void> {
  await change(id, { is_active: false });
}

/** No screen uses it yet. */
export async function setDefaultOperatingCompany(id: string): Promise<void> {
  const companyId = requireCompany();
  const noted = update(
    'companies',
    { id: companyId },
    { set: { default_operating_company_id: id, updated_at: nowIso() } },
  );
  await trying('set default operating company', () => change(id, { is_default: true }, [noted]));
}

async function change(id: string, changes: Partial<OperatingCompanyRecord>, alongside: Write[] = []) {
  const changed = update('operating_companies', ownRow(id), { set: { ...changes, updated_at: nowIso() } });
  const before = changes.is_default ? clearDefault() : [];
  const answers = await commit<unknown[]>({ on: ['operating_companies', id], typed: changes }, [
    ...before,
    changed,
    ...alongside,
  ]);
  return (answers[before.length] as Changed<OperatingCompanyRecord>).after;
}

/**
 * Takes the default flag from whichever operating company has it, before another one gets it. The update of the company's own row locks it,
 * so that two people who choose a default at the same time do so one after the other and don't leave two defaults.
 */
function clearDefault(): Write[] {
  const company_id = requireCompany();
  const updated_at = nowIso();
  return [
    update('companies', { id: company_id }, { set: { updated_at } }),
    updateAll('operating_companies', { company_id, is_default: true }, { is_default: false, updated_at }),
  ];
}
