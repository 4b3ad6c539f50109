/*
 * Settles the words of deliveries: which roles count as drivers, the reasons and payment methods
 * on offer, and how a stored method or a note's number is shown.
 */
import type { UserRecord } from '@/app/company/records';
import { capitalised } from '@/ui/words';

/**
 * Matched as parts of the lower-cased role, so 'Fleet Manager' counts as a driver through 'fleet'.
 */
const DRIVER_ROLE_PATTERNS = ['driver', 'logistic', 'transport', 'delivery', 'dispatch', 'fleet'];

export const isDriverRole = (role?: unknown) =>
  typeof role === 'string' && DRIVER_ROLE_PATTERNS.some((pattern) => role.toLowerCase().includes(pattern));

/** Whether the signed-in user drives, by either name of the role. */
export const hasDriverRole = (user: Pick<UserRecord, 'role' | 'roleName'> | null) =>
  isDriverRole(user?.role) || isDriverRole(user?.roleName);

export const DELIVERY_FAILURE_REASONS = [
  'Customer unavailable',
  'Address issue',
  'Damaged',
  'Other',
] as const;

export const COD_PAYMENT_METHODS = [
  { value: 'cash', label: 'Cash', icon: 'dollar-sign' },
  { value: 'card', label: 'Card', icon: 'credit-card' },
  { value: 'upi', label: 'UPI', icon: 'smartphone' },
  { value: 'bank_transfer', label: 'Bank Transfer', icon: 'briefcase' },
] as const;

const methodOf = (stored: string) => COD_PAYMENT_METHODS.find(({ value }) => value === stored);

/**
 * A stored method outside the list still gets a label, made from its own word, and the icon of
 * cash.
 */
export const methodLabel = (stored: string) => methodOf(stored)?.label ?? capitalised(stored);
export const methodIcon = (stored: string) => methodOf(stored)?.icon ?? 'dollar-sign';

/**
 * An empty number counts as missing: the id 'a1b2c3d4-…' then gives 'DN-a1b2c3d4'.
 */
export const deliveryNumber = (note: { id: string; dn_number?: string | null }) =>
  note.dn_number || `DN-${note.id.slice(0, 8)}`;
