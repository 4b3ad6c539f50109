/*
 * Connects the list of a supplier's documents with choosing and uploading a new one. The add
 * button opens the file picker first, and the sheet follows only once a file has been chosen. The
 * fields typed in the sheet and the entry for the new record are both kept here, so they survive a
 * sheet that is closed and opened again.
 */
import { type ChosenDocument, chooseDocument } from '@/platform/files/pickers';
import { showAlert } from '@/ui/asking/alerts';
import { useSheet } from '@/ui/asking/useSheet';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import { RelationList, type RelationTabProps, useRelation } from '../relations/RelationList';
import { useFields } from '../relations/useFields';
import { DocumentCard } from './DocumentCard';
import { DocumentSheet } from './DocumentSheet';
import { NEW_DOCUMENT } from './documentRules';
import { fetchSupplierDocuments } from './documents';
import { FILE_TYPES } from './documentTypes';

export function SupplierDocumentsTab({ supplierId, isViewMode, paddingBottom }: RelationTabProps) {
  const documents = useRelation('documents', supplierId, fetchSupplierDocuments);
  // Opened with a file and never with null, as stored documents are not edited here.
  const [sheet, open] = useSheet<ChosenDocument>();
  const entry = useNewRecord();
  // Kept here and not in the sheet, so that the typed fields are still there when the sheet is opened again.
  const fields = useFields(NEW_DOCUMENT);

  // The picker runs as a single run, so a second press while it is open does not start another.
  // The busy flag is not taken, since the add button does not show one.
  const [handlePickDocument] = useSingleRun(async () => {
    try {
      // Nothing chosen means no sheet and no message; only a thrown error leads to the alert.
      const file = await chooseDocument(FILE_TYPES);
      if (file) open(file);
    } catch (error) {
      console.error('Document picker error:', error);
      showAlert('Error', 'Failed to pick document');
    }
  });

  return (
    <>
      <RelationList
        rows={documents}
        isViewMode={isViewMode}
        paddingBottom={paddingBottom}
        add={{ title: 'Upload Document', icon: 'cloud-upload-outline', onPress: handlePickDocument }}
        empty={{
          icon: 'folder-open-outline',
          title: 'No documents',
          hint: 'Upload certificates, licenses, contracts and more',
        }}
        card={(document) => <DocumentCard document={document} isViewMode={isViewMode} />}
      />
      {sheet && (
        <DocumentSheet key={sheet.id} supplierId={supplierId} sheet={sheet} entry={entry} fields={fields} />
      )}
    </>
  );
}
