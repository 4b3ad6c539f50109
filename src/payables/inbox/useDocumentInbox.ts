import { useCallback, useId, useMemo, useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { tellFailure } from '@/ui/saving/tellFailure';
import { REPROCESS_QUESTION } from '../documents/documentLooks';
import {
  ALREADY_POSTED,
  DOCUMENTS,
  deleteDocument,
  fetchDocuments,
  queueDocument,
} from '../documents/documents';
import { useReloadEvery } from '../documents/useReloadEvery';
import type { DocumentUploadRecord } from '../records';

const RELOAD_MS = 30_000;

/** The company's documents, read when the inbox opens, every half minute and after this phone's own changes. */
export function useDocumentInbox(companyId: string) {
  const documents = useRead({
    question: [DOCUMENTS, companyId, useId()],
    read: () => fetchDocuments(companyId),
    enabled: !!companyId,
    staleTime: Infinity,
    logAs: 'Error loading documents:',
  });
  // Whether the latest load was the timer's. Its failure is not shown over the documents, since nobody has asked for it.
  const [isTimed, setTimed] = useState(false);
  const { refresh, change, retry } = documents;
  const loadDocuments = useCallback(
    (timed = false) => {
      setTimed(timed);
      void refresh();
    },
    [refresh],
  );
  useReloadEvery(!!companyId && RELOAD_MS, documents, () => loadDocuments(true));

  const navigation = useAppNavigation();
  // Memoised, so that the rows are not drawn again with every render.
  const actions = useMemo(() => {
    async function handleReprocess({ id, status }: DocumentUploadRecord) {
      if (status === 'posted') return showAlert('Reprocess Document', ALREADY_POSTED);
      if (!(await confirm(...REPROCESS_QUESTION))) return;
      try {
        await queueDocument(id);
        showAlert('Success', 'Document queued for reprocessing');
      } catch (error) {
        tellFailure(error, 'Error');
      }
      loadDocuments();
    }

    async function handleDelete({ id, file_name }: DocumentUploadRecord) {
      const question = `Are you sure you want to delete "${file_name}"? This cannot be undone.`;
      if (!(await confirm('Delete Document', question, 'Delete', 'destructive'))) return;
      try {
        await deleteDocument(id);
      } catch (error) {
        return tellFailure(error, 'Error');
      }
      change((rows) => rows.filter((row) => row.id !== id));
      // Starts the load again: one that began before the deletion would bring the row back.
      retry();
      showAlert('Success', 'Document deleted');
    }

    const open = ({ id }: DocumentUploadRecord) => navigation.navigate('DocumentReview', { documentId: id });
    return { open, reprocess: handleReprocess, delete: handleDelete };
  }, [navigation, loadDocuments, change, retry]);

  const error = isTimed && documents.data ? null : documents.error;
  return { documents: { ...documents, error }, loadDocuments, actions };
}
