/*
 * Works out which required evidence a receipt still lacks and words each gap as a message for the
 * user. `blockingMessages` asks `isMet` about required kinds only, so optional evidence never
 * blocks, and an empty result means nothing is missing. `fileSize` stands apart and only formats
 * sizes for display.
 */
import type { EvidenceRequirement } from '@/operations/capabilities/capabilityPresentation';
import type { GrnDocumentRecord } from '../records';

export const CAPTURED_KINDS = ['photo', 'document', 'note'];

interface Gathered {
  documents: readonly Pick<GrnDocumentRecord, 'document_type'>[];
  linkedDocument: object | null;
  note: string;
}

export const isPhoto = (document: Pick<GrnDocumentRecord, 'document_type'>) =>
  document.document_type === 'photo';

function isMet(kind: string, { documents, linkedDocument, note }: Gathered) {
  if (kind === 'photo') return documents.some(isPhoto);
  // `every` is true for an empty list, so without any files this stays unmet unless a scanned
  // document is linked.
  if (kind === 'document') return !!linkedDocument || !documents.every(isPhoto);
  // A kind outside the three captured ones ends up false here, so it blocks whenever it is
  // required.
  return kind === 'note' && note.trim() !== '';
}

/** What keeps the receipt from being submitted. */
export const blockingMessages = (requirements: readonly EvidenceRequirement[], gathered: Gathered) =>
  requirements
    .filter(({ kind, required }) => required && !isMet(kind, gathered))
    .map(({ kind, label }) =>
      CAPTURED_KINDS.includes(kind)
        ? `${label} is required by this capability`
        : `${label} is required by this capability, but this app build cannot capture '${kind}' — capture it on the web`,
    );

const MEGABYTE = 1_048_576;

export function fileSize(bytes: number | null) {
  if (!bytes || bytes < 0) return '0 KB';
  // 300 bytes would round to 0 and are lifted to 1 KB, while 1,572,864 bytes give 1.5 MB.
  return bytes < MEGABYTE
    ? `${Math.max(1, Math.round(bytes / 1024))} KB`
    : `${(bytes / MEGABYTE).toFixed(1)} MB`;
}
