import type { Look } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import type { LeadStatus } from '../../records';

export const LEAD_STAGE_CONFIG: Readonly<Record<LeadStatus, Look>> = {
  new: { label: 'New', color: '#6366F1', background: '#EEF2FF', icon: 'star' },
  contacted: { label: 'Contacted', color: '#3B82F6', background: '#DBEAFE', icon: 'phone' },
  qualified: { label: 'Qualified', color: '#8B5CF6', background: '#EDE9FE', icon: 'check-circle' },
  proposal: { label: 'Proposal', color: '#F59E0B', background: '#FEF3C7', icon: 'file-text' },
  negotiation: { label: 'Negotiation', color: '#0D9488', background: '#CCFBF1', icon: 'refresh-cw' },
  converted: { label: 'Converted', color: '#10B981', background: '#D1FAE5', icon: 'award' },
  lost: { label: 'Lost', color: '#EF4444', background: '#FEE2E2', icon: 'x-circle' },
};

export const STAGE_FILTER_OPTIONS = [
  { key: 'all', label: 'All', color: '#374151', icon: 'list' as FeatherName },
  ...Object.entries(LEAD_STAGE_CONFIG).map(([key, look]) => ({ key, ...look })),
];
