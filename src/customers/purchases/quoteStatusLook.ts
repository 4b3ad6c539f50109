/** How a quote's status is called and drawn; the icons are Ionicons'. */
export const QUOTE_STATUS_LOOK = {
  draft: { label: 'Draft', color: '#6B7280', background: '#F3F4F6', icon: 'document-outline' },
  sent: { label: 'Sent', color: '#3B82F6', background: '#DBEAFE', icon: 'paper-plane-outline' },
  accepted: { label: 'Accepted', color: '#059669', background: '#D1FAE5', icon: 'checkmark-circle-outline' },
  rejected: { label: 'Rejected', color: '#DC2626', background: '#FEE2E2', icon: 'close-circle-outline' },
  expired: { label: 'Expired', color: '#D97706', background: '#FEF3C7', icon: 'time-outline' },
  converted: { label: 'Converted', color: '#7C3AED', background: '#EDE9FE', icon: 'swap-horizontal-outline' },
  cancelled: { label: 'Cancelled', color: '#991B1B', background: '#FEE2E2', icon: 'ban-outline' },
} as const;

type ShownStatus = keyof typeof QUOTE_STATUS_LOOK;

const isShown = (status: string): status is ShownStatus => Object.hasOwn(QUOTE_STATUS_LOOK, status);

/** Every other status, "viewed" and "revised" among them, looks like a draft. */
export const quoteStatusLook = (status?: string | null) =>
  QUOTE_STATUS_LOOK[status && isShown(status) ? status : 'draft'];
