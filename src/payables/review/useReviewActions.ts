import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { askWhetherBilled } from '../billing/askWhetherBilled';
import { earlierBillsForInvoice } from '../billing/earlierBills';
import { tieDocument } from '../billing/tieToBill';
import { REPROCESS_QUESTION } from '../documents/documentLooks';
import { DOCUMENTS } from '../documents/documents';
import type { DocumentUploadRecord, ExtractedDocumentData } from '../records';
import { getTargetTable } from './postTarget';
import {
  approveDocument,
  postDocument,
  rejectDocument,
  reprocessDocument,
  saveCorrections,
} from './reviewSteps';
import type { Corrections } from './useCorrections';

const REPROCESSED = {
  done: ['Success', 'Document reprocessed successfully!'],
  running: ['Processing', 'Document is being reprocessed. Please wait...'],
  queued: [
    'Reprocessing Started',
    'Document is being reprocessed. The screen will auto-refresh when complete.',
  ],
} as const;

const readDocumentsAgain = () => void readAgain([DOCUMENTS]);

export type ReviewActions = ReturnType<typeof useReviewActions>;

/** What a reviewer can do with a document, one thing at a time. */
export function useReviewActions(document: DocumentUploadRecord, corrections: Corrections, notes: string) {
  const { id } = document;
  const leave = useLeaveScreen();
  const finish = (title: string, message: string) =>
    showAlert(title, message, [{ text: 'OK', onPress: leave }]);
  const [run, busy] = useSingleRun(async (_what: string, action: () => Promise<void>) => {
    await action().catch((error) => tellFailure(error, 'Error'));
    readDocumentsAgain();
  });

  async function post(data: ExtractedDocumentData | null, preface = '') {
    const { label, table } = getTargetTable(document.document_type);
    const vendor = data?.vendor_name || 'Unknown';
    const number = data?.document_number || data?.invoice_number || 'N/A';
    const question = `${preface}This will create a record in "${label}".\n\nVendor: ${vendor}\nDocument #: ${number}\n\nContinue?`;
    if (!(await confirm('Post to ERP', question, 'Post'))) return;
    const bills = table === 'vendor_bills' && data ? await earlierBillsForInvoice(document, data) : [];
    const earlier = await askWhetherBilled(bills, { what: 'This invoice', no: 'No, post it' });
    if (!earlier) return;
    if (earlier.bill) {
      await tieDocument(document, earlier.bill);
      return finish('Success', `Document posted as ${earlier.bill.bill_number}`);
    }
    const { linkedPO, linkedGRN } = await postDocument(id);
    const lines = [
      `Document posted to ${label}`,
      linkedPO && `Linked to PO: ${linkedPO}`,
      linkedGRN && `Linked to GRN: ${linkedGRN}`,
    ];
    finish('Success', lines.filter(Boolean).join('\n'));
  }

  return {
    busy,
    handleReprocess: () =>
      run('sent to be read again', async () => {
        if (!(await confirm(...REPROCESS_QUESTION))) return;
        corrections.end();
        const [title, message] = REPROCESSED[await reprocessDocument(id, readDocumentsAgain)];
        showAlert(title, message);
      }),
    handleReject: (reason: string) =>
      run('rejected', async () => {
        if (!reason.trim()) return;
        await rejectDocument(id, reason);
        finish('Done', 'Document rejected');
      }),
    handleApprove: () =>
      run('approved', async () => {
        await approveDocument(id, notes, corrections.edits());
        corrections.end();
        finish('Success', 'Document approved');
      }),
    handlePost: () => run('posted', () => post(document.extracted_data)),
    handleSaveAndPost: (data: ExtractedDocumentData) =>
      run('saved and posted', async () => {
        await saveCorrections(id, corrections.edits());
        await readAgain([DOCUMENTS, 'one', id]);
        corrections.end();
        await post(data, 'Changes saved! ');
      }),
  };
}
