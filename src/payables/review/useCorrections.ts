import { useState } from 'react';
import { editsOf } from '@/app/backend/commit/edits';
import { roundToCoin } from '@/ui/amounts/money';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import type { DocumentUploadRecord, ExtractedDocumentData, ExtractedLine } from '../records';
import { dateFault } from '../typedDate';

export type Corrections = ReturnType<typeof useCorrections>;

interface Copy {
  /** The fields that were edited since editing began. */
  editsIn: (data: ExtractedDocumentData) => ExtractedDocumentData;
  data: ExtractedDocumentData;
  /** One for each line, so that what is typed stays with its line when another is removed. */
  keys: number[];
}

/** The copy that a reviewer types into. It is filled when editing begins, and no later read of the document touches it. */
export function useCorrections(document: DocumentUploadRecord) {
  const [copy, setCopy] = useState<Copy | null>(null);
  const numbers = useNumberFields();
  const isEditable = document.status === 'review' || document.status === 'validated';
  const data = isEditable && copy ? copy.data : null;
  const keys = copy?.keys ?? [];
  const lines = data?.line_items ?? [];
  const change = (values: ExtractedDocumentData, newKeys = keys) =>
    setCopy((held) => held && { ...held, data: { ...held.data, ...values }, keys: newKeys });
  const dateError = dateFault(data?.document_date || data?.invoice_date);

  return {
    /** Null outside edit mode. */
    data,
    /** The fields that were edited. */
    edits: () => (data && copy ? copy.editsIn(data) : null),
    keys,
    numbers,
    dateError,
    unreadable: numbers.unreadable || !!dateError,
    change,
    end: () => setCopy(null),
    toggle() {
      const stored = document.extracted_data ?? {};
      const keys = (stored.line_items ?? []).map((_, index) => index);
      setCopy(data ? null : { editsIn: editsOf(stored), data: stored, keys });
    },
    addLine: () =>
      change({ line_items: [...lines, { description: '', quantity: 1, unit_price: 0, line_total: 0 }] }, [
        ...keys,
        Math.max(-1, ...keys) + 1,
      ]),
    removeLine: (place: number) =>
      change(
        { line_items: lines.filter((_, index) => index !== place) },
        keys.filter((_, index) => index !== place),
      ),
    changeLine: (place: number, values: ExtractedLine) =>
      change({ line_items: lines.map((line, index) => (index === place ? corrected(line, values) : line)) }),
  };
}

function corrected(line: ExtractedLine, values: ExtractedLine): ExtractedLine {
  const next = { ...line, ...values };
  if ('description' in values) return next;
  return { ...next, line_total: roundToCoin((next.quantity ?? 0) * (next.unit_price ?? 0)) };
}
