/*
 * Lists the address types that can be chosen, and finds the look of a stored one.
 */
import type { Kind } from '../kinds';

const OTHER: Kind = { value: 'other', label: 'Other', icon: 'location', color: '#6B7280' };

export const ADDRESS_TYPES: readonly Kind[] = [
  { value: 'billing', label: 'Billing', icon: 'receipt', color: '#3B82F6' },
  { value: 'shipping', label: 'Shipping', icon: 'boat', color: '#10B981' },
  { value: 'warehouse', label: 'Warehouse', icon: 'cube', color: '#8B5CF6' },
  { value: 'office', label: 'Office', icon: 'business', color: '#F59E0B' },
  OTHER,
];

/**
 * The match is exact, so "Billing" with a capital is not found and is shown as "Other".
 */
export const addressTypeOf = (stored: string) => ADDRESS_TYPES.find(({ value }) => value === stored) ?? OTHER;
