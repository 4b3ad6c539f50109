/*
 * Lists the document types with their look, and the kinds of file that may be picked. The picker
 * takes PDF files, images of every format, and Word and Excel files in both the older and the
 * newer format. The type describes what a document is for and does not depend on its file format.
 */
import type { Kind } from '../kinds';

/**
 * Defined apart from the list because it is used twice: as the last choice and as the fallback for
 * unknown types. Its value is also the type a new document starts with.
 */
const OTHER: Kind = { value: 'other', label: 'Other Document', icon: 'document', color: '#6B7280' };

/**
 * The values are what a document's stored type is compared with, so changing one would make
 * existing documents appear as "Other Document". Labels, icons and colours can change freely.
 */
export const DOCUMENT_TYPES: readonly Kind[] = [
  { value: 'gst_certificate', label: 'GST Certificate', icon: 'document-text', color: '#10B981' },
  { value: 'tax_registration', label: 'Tax Registration', icon: 'receipt', color: '#3B82F6' },
  { value: 'trade_license', label: 'Trade License', icon: 'business', color: '#8B5CF6' },
  { value: 'iso_certificate', label: 'ISO Certificate', icon: 'shield-checkmark', color: '#F59E0B' },
  { value: 'quality_certification', label: 'Quality Certification', icon: 'ribbon', color: '#F97316' },
  { value: 'insurance', label: 'Insurance', icon: 'umbrella', color: '#14B8A6' },
  { value: 'contract', label: 'Contract', icon: 'clipboard', color: '#EF4444' },
  { value: 'price_list', label: 'Price List', icon: 'pricetag', color: '#0EA5E9' },
  { value: 'catalog', label: 'Catalog', icon: 'book', color: '#A855F7' },
  { value: 'tds_declaration', label: 'TDS Declaration', icon: 'document-attach', color: '#6366F1' },
  OTHER,
];

/** How a stored type is called and drawn; an unknown one as "Other Document". */
export const documentTypeOf = (stored: string) =>
  DOCUMENT_TYPES.find(({ value }) => value === stored) ?? OTHER;

/** The files that can be picked for a supplier's document. */
export const FILE_TYPES = [
  'application/pdf',
  'image/*',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
];
