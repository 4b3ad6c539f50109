import type { IconName } from '@/ui/iconName';

interface StatusLook {
  color: string;
  icon: IconName;
}

const grey = '#6B7280';
const STATUSES: Readonly<Record<string, StatusLook>> = {
  approved: { color: '#10B981', icon: 'checkmark-circle' },
  rejected: { color: '#EF4444', icon: 'close-circle' },
  pending: { color: '#F59E0B', icon: 'time' },
  cancelled: { color: grey, icon: 'ban' },
};

export const lookOfStatus = (status: string): StatusLook =>
  STATUSES[status] ?? { color: grey, icon: 'ellipse' };

/** "sales_discount" reads "Sales Discount". */
export const inWords = (name: string): string =>
  name.replaceAll('_', ' ').replace(/\b[a-z]/g, (letter) => letter.toUpperCase());

export const sourceLabel = (sourceType: string): string =>
  sourceType === 'leave' ? 'Leave Request' : inWords(sourceType);
