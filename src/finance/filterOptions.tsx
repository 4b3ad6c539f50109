/*
 * Builds the options of filter sheets, with an icon, a label and an optional figure each. Status
 * options take their looks from a shared table and their figures from the counts.
 */
import Feather from '@expo/vector-icons/Feather';
import type { TransactionStatus } from '@/accounting/records';
import type { FeatherName } from '@/ui/iconName';
import type { FilterOption } from '@/ui/list/FilterSheet';
import { STATUS_LOOKS } from './looks';

/**
 * The Key type keeps the literal key, so a selected option comes back as one of the known values
 * and not as any string.
 */
export const option = <Key extends string>(
  key: Key,
  { label, icon = 'list', color = '#374151' }: { label: string; icon?: FeatherName; color?: string },
  figure?: string | number,
): FilterOption<Key> => ({ key, label, figure, icon: <Feather name={icon} size={16} color={color} /> });

/** Every status while the counts are unknown, then those that occur. */
export const statusOptions = (
  order: readonly TransactionStatus[],
  counts?: Record<string, number>,
): FilterOption<'all' | TransactionStatus>[] => [
  option('all', { label: 'All statuses' }),
  ...order
    .filter((status) => !counts || counts[status])
    .map((status) => option(status, STATUS_LOOKS[status], counts?.[status])),
];
