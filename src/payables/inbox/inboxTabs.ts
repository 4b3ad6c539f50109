import { counted } from '@/ui/words';
import type { DocumentStatus, DocumentUploadRecord } from '../records';

const FIRST = 'Capture your first document';

interface Tab {
  label: string;
  /** All of them where there is no list. */
  statuses?: DocumentStatus[];
  empty: string;
}

export const INBOX_TABS = {
  all: { label: 'All', empty: FIRST },
  review: { label: 'Review', statuses: ['review'], empty: 'No documents need review' },
  processing: {
    label: 'Processing',
    statuses: ['pending', 'processing', 'extracted'],
    empty: 'No documents processing',
  },
  posted: { label: 'Posted', statuses: ['posted'], empty: FIRST },
} satisfies Record<string, Tab>;

export type InboxTab = keyof typeof INBOX_TABS;

export function documentsOf(tab: InboxTab, documents: DocumentUploadRecord[]) {
  const { statuses }: Tab = INBOX_TABS[tab];
  return statuses ? documents.filter(({ status }) => statuses.includes(status)) : documents;
}

export const inboxChips = (documents: DocumentUploadRecord[]) =>
  (Object.keys(INBOX_TABS) as InboxTab[]).map((key) => ({
    key,
    label: INBOX_TABS[key].label,
    count: documentsOf(key, documents).length,
    urgent: key === 'review',
  }));

export function inboxSubtitle(documents: DocumentUploadRecord[]) {
  const { length } = documentsOf('review', documents);
  return length ? `${counted(length, 'document')} need review` : 'All documents processed';
}
