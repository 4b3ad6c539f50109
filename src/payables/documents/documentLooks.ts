import type { IconName } from '@/ui/iconName';
import type { DocumentStatus } from '../records';

export interface DocumentLook {
  label: string;
  icon: IconName;
  color: string;
  background: string;
}

const DOCUMENT_STATUS_CONFIG: Readonly<Record<DocumentStatus, DocumentLook>> = {
  pending: { label: 'Pending', icon: 'time-outline', color: '#666', background: '#f0f0f0' },
  processing: { label: 'Processing', icon: 'sync-outline', color: '#007AFF', background: '#e6f2ff' },
  extracted: { label: 'Extracted', icon: 'document-text-outline', color: '#8b5cf6', background: '#f3e8ff' },
  validated: { label: 'Ready', icon: 'checkmark-circle-outline', color: '#10b981', background: '#d1fae5' },
  review: { label: 'Review', icon: 'alert-circle-outline', color: '#f59e0b', background: '#fef3c7' },
  posted: { label: 'Posted', icon: 'checkmark-done-outline', color: '#059669', background: '#d1fae5' },
  rejected: { label: 'Rejected', icon: 'close-circle-outline', color: '#ef4444', background: '#fee2e2' },
  failed: { label: 'Failed', icon: 'alert-outline', color: '#ef4444', background: '#fee2e2' },
};

export const documentLook = (status: DocumentStatus) =>
  DOCUMENT_STATUS_CONFIG[status] ?? DOCUMENT_STATUS_CONFIG.pending;

export const typeInWords = (type: string | null) => type?.replaceAll('_', ' ');

export const confidenceText = (score: number) => `${Math.round(score * 100)}%`;

export const confidenceColor = (score: number) =>
  score >= 0.9 ? '#059669' : score >= 0.75 ? '#f59e0b' : '#ef4444';

export const REPROCESS_QUESTION = [
  'Reprocess Document',
  'This will reset the document and process it again with AI. Continue?',
  'Reprocess',
] as const;
