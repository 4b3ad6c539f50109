import { shiftIsoDate } from '@/app/company/tenantClock';
import { dayOf } from '@/ui/time/dates';

export const NEW_DOCUMENT = { document_type: 'other', name: '', expiry_date: '', description: '' };
export type DocumentForm = typeof NEW_DOCUMENT;

export function documentProblem({ expiry_date }: DocumentForm): string | null {
  const typed = expiry_date.trim();
  return typed && !dayOf(typed) ? 'Please enter a valid expiry date as YYYY-MM-DD' : null;
}

/** A name that no other file has and that leads nowhere else; its end, with the extension, is kept. */
export const storedName = (id: string, fileName: string) =>
  `${id}-${fileName
    .replace(/[^\w.-]+/g, '_')
    .replace(/\.{2,}/g, '.')
    .slice(-100)}`;

/** A document holds through the whole of its last day. */
export function expiryOf(date: string, today: string): 'expired' | 'soon' | 'later' {
  if (date < today) return 'expired';
  return date <= shiftIsoDate(today, 30) ? 'soon' : 'later';
}

export function sizeText(bytes?: number | null): string {
  if (!bytes) return '—';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(1)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}
