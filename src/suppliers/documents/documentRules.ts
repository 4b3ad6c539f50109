import { shiftIsoDate } from '@/app/company/tenantClock';
import { dayOf } from '@/ui/time/dates';

export const NEW_DOCUMENT = { document_type: 'other', name: '', expiry_date: '', description: '' };
export type DocumentForm = typeof NEW_DOCUMENT;

export function documentProblem({ expiry_date }: DocumentForm): string | null {
  const typed = expiry_date.trim();
  return typed && !dayOf(typed) ? 'Please enter a valid expiry date as YYYY-MM-DD' : null;
}

/**
 * The name under which a file is stored: unique by `id`, without anything that would lead to another folder, and with the
 * file's own extension.
 */
export const storedName = (id: string, fileName: string) =>
  `${id}-${fileName
    .replace(/[^\w.-]+/g, '_')
    .replace(/\.{2,}/g, '.')
    .slice(-100)}`;

/** Whether a document has expired or soon will. On its last day it is still valid. */
export function expiryOf(date: string, today: string): 'expired' | 'soon' | 'later' {
  if (date < today) return 'expired';
  return date <= shiftIsoDate(today, 30) ? 'soon' : 'later';
}

export function sizeText(bytes?: number | null): string {
  if (!bytes) return '—';
  if (bytes < 1024) return `${bytes} B`;
  return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(1)} KB` : `${(bytes / 1024 ** 2).toFixed(1)} MB`;
}
