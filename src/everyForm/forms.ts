import { demoId } from '@backend/demo/ids';
import { createLead, type NewLead } from '@/crm/leads/leads';
import { CUSTOMER_RECEIPT } from '@/finance/record/categories';
import { emptyForm, type RecordPaymentForm } from '@/finance/record/form';
import { fetchAccounts } from '@/finance/record/references';
import { recordEntry } from '@/finance/record/submission';

export const OASIS = demoId('company:oasis');

/** A form that creates something, and what happens to it. */
export interface FormCase<Typed extends object = object> {
  /** Where its record stands, under the id that the form sends. */
  table: string;
  typed: Typed;
  /** What a user puts right without making it another record. Left out where nothing can be changed any more. */
  correction?: Partial<Typed>;
  /** The same form with the next record typed over the first. */
  next: Partial<Typed>;
  /** What a colleague does to the row meanwhile, as an SQL assignment. */
  colleague: string;
  save: (id: string, typed: Typed) => Promise<unknown>;
  /** The request that creates the record, unless it is the insert into its table: "POST rpc/…". */
  write?: string;
}

const form = <Typed extends object>(one: FormCase<Typed>) => one as unknown as FormCase;

/** Every form that creates something. A new one joins with a row here. */
export const FORMS: Record<string, FormCase> = {
  // Money
  receipt: form<Partial<RecordPaymentForm>>({
    table: 'transactions',
    typed: { customerId: demoId('customer:1'), amount: '600', description: 'Deposit' },
    correction: { description: 'Deposit for a sofa' },
    next: { amount: '300' },
    colleague: "status = 'cancelled'",
    async save(id, typed) {
      const account = (await fetchAccounts(OASIS))[0];
      const entry = { ...emptyForm(account?.id), category: CUSTOMER_RECEIPT, ...typed };
      return recordEntry({ id, companyId: OASIS, account, category: CUSTOMER_RECEIPT, form: entry });
    },
  }),

  // CRM
  lead: form<NewLead>({
    table: 'crm_leads',
    typed: {
      name: 'Noor',
      phone: '0501234567',
      source: 'walk_in',
      status: 'new',
      priority: 'high',
      notes: '',
    },
    correction: { notes: 'Wants oak' },
    next: { name: 'Lina', phone: '0507654321' },
    colleague: "status = 'converted'",
    save: (id, typed) => createLead(OASIS, { id, ...typed }),
  }),
};
