import type { IconName } from '@/ui/iconName';
import { keyInWords } from '@/ui/words';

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

export const PRIORITY_LOOKS = {
  high: { label: 'HIGH', color: '#EF4444', background: '#FEE2E2' },
  medium: { label: 'MEDIUM', color: '#F59E0B', background: '#FEF3C7' },
  low: { label: 'LOW', color: '#10B981', background: '#D1FAE5' },
} as const;

export const sourceLabel = (sourceType: string): string =>
  sourceType === 'leave' ? 'Leave Request' : keyInWords(sourceType);
