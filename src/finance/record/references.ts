import { fetchChartOfAccounts as fetchChart } from '@/accounting/chart/chartOfAccounts';
import type { AccountType, CashBankAccountRecord, OperatingCompanyRecord } from '@/accounting/records';
import { supabase } from '@/app/backend/client';
import { failedTo, isMissingColumn, isMissingTable, noneWithoutTable } from '@/app/backend/failures';
import { readAll } from '@/app/backend/readAll';
import { trying } from '@/app/backend/requests';
import { readCustomersByName } from '@/customers/service/customerChoices';
import { suppliersOf } from '@/inventory/suppliers/supplierLookups';
import { employedStaff } from '@/workforce/workers/workers';
import type { ExpenseCategoryRecord } from '../records';

/**
 * Reads the lists that the payment form offers to choose from. Each is read completely or throws: a missing customer must not look like one
 * who doesn't exist.
 */

export type PaymentAccount = Omit<CashBankAccountRecord, 'is_active' | 'created_at' | 'updated_at'>;
export type BusinessUnit = Pick<OperatingCompanyRecord, 'id' | 'name' | 'code' | 'is_default'>;

export interface Party {
  id: string;
  name: string;
  phone: string | null;
  email: string | null;
  city: string | null;
  contact_person?: string | null;
}

export interface Employee {
  id: string;
  employee_code: string | null;
  first_name: string | null;
  last_name: string | null;
  phone: string | null;
  position: string | null;
  department: string | null;
  basic_salary: number | null;
}

const rowsOf = (table: string, companyId: string, columns = '*') =>
  supabase.from(table).select(columns).eq('company_id', companyId);

/** Reads all rows of one list. It is empty when the backend doesn't have the table. */
const all = <Row extends { id: string }>(what: string, query: Parameters<typeof readAll>[0]) =>
  trying(`fetch ${what}`, () => readAll<Row>(query).catch(noneWithoutTable));

/** The default account first. */
export const fetchAccounts = (companyId: string) =>
  all<PaymentAccount>('accounts', () =>
    rowsOf(
      'accounts',
      companyId,
      'id, company_id, account_name, account_number, account_type, bank_name, coa_id, current_balance, is_default',
    )
      .eq('is_active', true)
      .order('is_default', { ascending: false, nullsFirst: false })
      .order('account_name'),
  );

export const fetchCustomers = (companyId: string) =>
  trying('fetch customers', () =>
    readCustomersByName<Party>(
      companyId,
      'id, company_id, name, email, phone, address, city, status, credit_limit',
    ).catch(noneWithoutTable),
  );

/** The active suppliers, and the one whose bill is being paid: after a deactivation a last bill is often still open. */
export const fetchSuppliers = (companyId: string, paidId?: string | null) =>
  all<Party>('suppliers', () =>
    suppliersOf(companyId, '*')
      .or(`status.eq.active${paidId ? `,id.eq.${paidId}` : ''}`)
      .order('name'),
  );

/** Without their bank details, which a picker has no use for. */
const EMPLOYEE_COLUMNS = `id, company_id, employee_code, first_name, last_name, email, phone, position, department, basic_salary,
  hire_date, employment_type, employment_status, city, is_deleted, created_at, updated_at`;

export const fetchEmployees = (companyId: string) =>
  all<Employee>('employees', () => employedStaff(companyId, EMPLOYEE_COLUMNS));

export const fetchExpenseCategories = (companyId: string) =>
  all<ExpenseCategoryRecord>('expense categories', () =>
    rowsOf('expense_categories', companyId).eq('is_active', true).order('category_name'),
  );

/** No screen uses it yet. */
export const fetchVehicles = (companyId: string) =>
  all<{ id: string; plate_number: string; status: string }>('vehicles', () =>
    rowsOf('vehicles', companyId).neq('status', 'retired').order('plate_number'),
  );

/** No screen uses it yet. */
export const fetchChartOfAccounts = (companyId: string, accountType?: AccountType) =>
  fetchChart(companyId, { accountType });

/** The company's legal entities; empty unless its settings say that it has several. */
export async function fetchBusinessUnits(companyId: string): Promise<BusinessUnit[]> {
  const { data, error } = await rowsOf('company_settings', companyId, 'multi_entity_enabled').maybeSingle<{
    multi_entity_enabled: boolean;
  }>();
  if (error && !isMissingTable(error) && !isMissingColumn(error))
    throw failedTo('fetch company settings', error);
  if (!data?.multi_entity_enabled) return [];
  return all<BusinessUnit>('business units', () =>
    rowsOf('operating_companies', companyId, 'id, name, code, is_default')
      .eq('is_active', true)
      .order('name'),
  );
}
