import { formatCurrency } from '@/ui/amounts/money';
import type { Look } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { look, PAID_OUT, RECEIVED } from '../transactionLooks';
import { humanizeSubtype } from '../transactionRows';
import type { PaymentListItem } from './paymentRows';

const SUBTYPES: Partial<Record<string, [shortLabel: string, look: Look]>> = {
  customer_payment: ['Receipt', look('Customer Receipt', '#10B981', '#D1FAE5', 'arrow-down-left')],
  advance_receipt: ['Advance', look('Advance Receipt', '#059669', '#D1FAE5', 'dollar-sign')],
  retainer_received: ['Retainer', look('Retainer Received', '#059669', '#D1FAE5', 'dollar-sign')],
  investment_received: ['Capital', look('Capital Contribution', '#3B82F6', '#DBEAFE', 'plus')],
  loan_received: ['Loan In', look('Loan Received', '#0EA5E9', '#E0F2FE', 'download')],
  refund_received: ['Refund In', look('Refund Received', '#14B8A6', '#CCFBF1', 'arrow-down-left')],
  other_receipt: ['Other In', look('Other Receipt', '#64748B', '#F1F5F9', 'file-text')],
  vendor_payment: ['Supplier', look('Supplier Payment', '#EF4444', '#FEE2E2', 'arrow-up-right')],
  expense: ['Expense', look('Expense', '#F97316', '#FFEDD5', 'shopping-cart')],
  salary_payment: ['Salary', look('Salary Payment', '#8B5CF6', '#EDE9FE', 'user')],
  freelancer_cost: ['Freelancer', look('Freelancer Cost', '#8B5CF6', '#EDE9FE', 'user')],
  withdrawal: ['Drawing', look("Owner's Drawing", '#EC4899', '#FCE7F3', 'briefcase')],
  investment_return: ['Cap. Return', look('Capital Return', '#EC4899', '#FCE7F3', 'minus')],
  loan_repayment: ['Loan Out', look('Loan Repayment', '#F59E0B', '#FEF3C7', 'upload')],
  loan_interest: ['Bank Fee', look('Bank Charges', '#6B7280', '#F3F4F6', 'home')],
  advance_payment: ['Advance Out', look('Advance Paid', '#F59E0B', '#FEF3C7', 'upload')],
  refund_given: ['Refund Out', look('Refund Given', '#F59E0B', '#FEF3C7', 'arrow-up-right')],
  other_payment: ['Petty', look('Petty Cash', '#EAB308', '#FEF9C3', 'pocket')],
};

export function subtypeLook(subtype: string): Look & { shortLabel: string } {
  const words = humanizeSubtype(subtype) ?? '';
  const [shortLabel, full] = SUBTYPES[subtype] ?? [words, look(words, '#64748B', '#F1F5F9', 'tag')];
  return { ...full, shortLabel };
}

const METHODS: Partial<Record<string, [label: string, icon: FeatherName, color: string]>> = {
  cash: ['Cash', 'dollar-sign', '#10B981'],
  bank_transfer: ['Bank', 'home', '#3B82F6'],
  cheque: ['Cheque', 'file-text', '#6366F1'],
  card: ['Card', 'credit-card', '#8B5CF6'],
  online: ['Online', 'globe', '#0EA5E9'],
  upi: ['UPI', 'smartphone', '#6366F1'],
  neft: ['NEFT', 'home', '#3B82F6'],
  rtgs: ['RTGS', 'home', '#3B82F6'],
  imps: ['IMPS', 'home', '#3B82F6'],
  bajaj_emi: ['Bajaj EMI', 'credit-card', '#F97316'],
  other: ['Other', 'more-horizontal', '#6B7280'],
};

export function methodLook(method: string | null | undefined) {
  const [label, icon, color] = METHODS[method ?? ''] ?? [
    humanizeSubtype(method) ?? '—',
    'credit-card' as const,
    '#6B7280',
  ];
  return { label, icon, color };
}

export const DIRECTION_LOOKS = { received: RECEIVED, made: PAID_OUT };

export const signedAmount = ({ direction, amount }: PaymentListItem) =>
  `${direction === 'received' ? '+' : '-'} ${formatCurrency(amount)}`;
