import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveOnFailure } from '@/app/navigation/useLeaveOnFailure';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { TextField } from '@/ui/fields/TextField';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { type Read, useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { confidenceText, typeInWords } from '../documents/documentLooks';
import { DOCUMENTS, fetchDocument, followDocument } from '../documents/documents';
import { useReloadEvery } from '../documents/useReloadEvery';
import type { DocumentUploadRecord } from '../records';
import { ActionArea } from './ActionArea';
import { CorrectionFields } from './CorrectionFields';
import { ExtractedFields, Issues, Preview } from './documentCards';
import { useCorrections } from './useCorrections';
import { useReviewActions } from './useReviewActions';

const POLL_MS = 3000;

/** Takes one scanned paper from its extraction, through corrections and approval, to its posting. */
export function DocumentReviewScreen() {
  const { documentId } = useRouteParams('DocumentReview');
  const leave = useLeaveScreen();
  const read = useRead({
    question: [DOCUMENTS, 'one', documentId],
    read: () => fetchDocument(documentId),
    logAs: 'Error loading document:',
  });
  useLeaveOnFailure(read, 'Document not found');
  const { data, retry } = read;
  useReloadEvery((data?.status === 'pending' || data?.status === 'processing') && POLL_MS, read, retry);
  useEffect(() => followDocument(documentId, retry), [documentId, retry]);

  if (data) return <Review key={data.id} document={data} read={read} />;
  return (
    <NoticeScreen title="Document" onBack={leave}>
      <NotReady read={read} />
    </NoticeScreen>
  );
}

function Review({ document, read }: { document: DocumentUploadRecord; read: Read<DocumentUploadRecord> }) {
  const leave = useLeaveScreen();
  const [notes, setNotes] = useState('');
  const corrections = useCorrections(document);
  const actions = useReviewActions(document, corrections, notes);
  const inReview = document.status === 'review';
  const score = document.confidence_score;

  return (
    <FloatingScreen
      title={typeInWords(document.document_type) || 'Document'}
      subtitle={score === null ? undefined : `${confidenceText(score)} Confidence`}
      onBack={leave}
      actions={
        inReview && (
          <FloatingHeaderAction
            icon={corrections.data ? 'close' : 'pencil'}
            label={corrections.data ? 'Cancel edit' : 'Edit document'}
            onPress={corrections.toggle}
          />
        )
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={contentInset}
          >
            <View style={cardStyles.page}>
              <OutOfDate flush read={read} />
              <Preview filePath={document.file_path} />
              <Issues issues={document.validation_issues ?? []} />
              {corrections.data ? (
                <CorrectionFields data={corrections.data} corrections={corrections} />
              ) : (
                <ExtractedFields data={document.extracted_data ?? {}} />
              )}
              {inReview && (
                <DetailCard title="Review Notes">
                  <TextField
                    multiline
                    accessibilityLabel="Review Notes"
                    placeholder="Add notes (optional)"
                    value={notes}
                    onChangeText={setNotes}
                  />
                </DetailCard>
              )}
            </View>
          </ScrollView>
          <ActionArea {...{ document, read, corrections, actions, notes }} />
        </>
      )}
    </FloatingScreen>
  );
}
