import type { FeatherName } from '@/ui/iconName';
import { occursIn } from '@/ui/words';
import type { PaymentAccount } from './references';

export type PaymentMethodId = 'cash' | 'bank_transfer' | 'cheque' | 'card' | 'upi';

export interface PaymentMethod {
  id: PaymentMethodId;
  label: string;
  icon: FeatherName;
  /** The kinds of account that the account sheet offers. */
  accountTypes: string[];
  /** Choosing the method chooses the first account with one of these in its kind or name. */
  keywords: string[];
}

const BANK = { accountTypes: ['bank'], keywords: ['bank', 'savings', 'current'] };

export const PAYMENT_METHODS: readonly PaymentMethod[] = [
  { id: 'cash', label: 'Cash', icon: 'dollar-sign', accountTypes: ['cash'], keywords: ['cash'] },
  { id: 'bank_transfer', label: 'Bank Transfer', icon: 'home', ...BANK },
  { id: 'cheque', label: 'Cheque', icon: 'file-text', ...BANK },
  {
    id: 'card',
    label: 'Card',
    icon: 'credit-card',
    accountTypes: ['credit_card', 'bank'],
    keywords: ['card', 'bank'],
  },
  {
    id: 'upi',
    label: 'UPI',
    icon: 'smartphone',
    accountTypes: ['wallet', 'bank'],
    keywords: ['digital_wallet', 'digital wallet', 'upi', 'bank'],
  },
];

/** The accounts that suit the method; all of them where none does. */
export function accountsFor(methodId: string, accounts: PaymentAccount[]): PaymentAccount[] {
  const types = PAYMENT_METHODS.find(({ id }) => id === methodId)?.accountTypes;
  const suited = accounts.filter(({ account_type }) => types?.includes(account_type));
  return suited.length ? suited : accounts;
}

export const accountOfMethod = ({ keywords }: PaymentMethod, accounts: PaymentAccount[]) =>
  accounts.find(({ account_type, account_name }) =>
    keywords.some((word) => occursIn(word, account_type, account_name)),
  );

/** The account with which the form opens: the cashier's till, since the form opens on cash. */
export function openingAccount(accounts: PaymentAccount[]): PaymentAccount | undefined {
  const suited = accountsFor('cash', accounts);
  return suited.find(({ is_default }) => is_default) ?? suited[0];
}

/**
 * The account for the next entry after "Record Another": the company's default. If there are several defaults, the cash account among them,
 * since a new entry begins as cash.
 */
export function nextAccount(accounts: PaymentAccount[]): PaymentAccount | undefined {
  return openingAccount(accounts.filter(({ is_default }) => is_default)) ?? accounts[0];
}
