import type { BadgeLook } from '@/ui/cards/LookBadge';
import type { LeadStatus } from '../records';

export const OPEN_STAGES = ['new', 'contacted', 'qualified', 'proposal', 'negotiation'] as const;

/** A stage as the CRM tab and the lead's own page draw it. */
export const LEAD_STATUS_PILLS: Readonly<Record<LeadStatus, BadgeLook>> = {
  new: { label: 'New', background: '#DCFCE7', color: '#15803D' },
  contacted: { label: 'Contacted', background: '#DBEAFE', color: '#1D4ED8' },
  qualified: { label: 'Qualified', background: '#D1FAE5', color: '#047857' },
  proposal: { label: 'Proposal', background: '#FEF3C7', color: '#B45309' },
  negotiation: { label: 'Negotiation', background: '#FFEDD5', color: '#C2410C' },
  converted: { label: 'Converted', background: '#DCFCE7', color: '#15803D' },
  lost: { label: 'Lost', background: '#FEE2E2', color: '#DC2626' },
};

export const isStage = (status: string): status is LeadStatus => Object.hasOwn(LEAD_STATUS_PILLS, status);

/** A status that the app doesn't know shows as "New". */
export const stageOf = (status: string): LeadStatus => (isStage(status) ? status : 'new');
