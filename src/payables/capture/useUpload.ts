import { StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { openInApp } from '@/app/navigation/openInApp';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { DOCUMENTS } from '../documents/documents';
import { newPicture, type Picture, stampCaptureSession, uploadCapture } from './upload';

/** The picture under review, and its way to the backend. */
export function useUpload() {
  const sessionId = useRouteParams('DocumentCapture')?.captureSessionId;
  const { companyId } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [picture, setPicture] = useState<Picture | null>(null);
  const { record, saving } = useNewRecord();

  async function stamp(session: string, documentId: string) {
    try {
      await stampCaptureSession(session, documentId);
      showAlert(
        'Sent to your computer',
        'The bill is being read and will fill in on the open form automatically. You can close this.',
        [{ text: 'Done', onPress: leave }],
      );
    } catch (error) {
      console.warn('capture session stamp failed', error);
      showAlert(
        'Not sent to your computer',
        `The document is uploaded, but the form was not told: ${messageOf(error)}.`,
        [
          { text: 'Close', onPress: leave },
          { text: 'Try Again', onPress: () => void stamp(session, documentId) },
        ],
      );
    }
  }

  function announce() {
    // Back to the inbox that opened this screen, or to one in its place. The user may have left this screen during the upload.
    const toInbox = () =>
      navigation.isFocused()
        ? navigation.dispatch(StackActions.popTo('DocumentInbox'))
        : openInApp('DocumentInbox');
    showAlert(
      'Document Uploaded',
      'Your document is being processed by AI. You can check the status in the inbox.',
      [{ text: 'Go to Inbox', onPress: toInbox }, { text: 'Capture Another' }],
    );
  }

  async function handleUpload() {
    if (!picture || !companyId) return;
    await record({
      what: `the document “${picture.fileName}”`,
      write: (id) => uploadCapture(companyId, id, picture).then(() => id),
      saved(id) {
        // This one can't be sent twice. The next one may be on the screen already.
        setPicture((shown) => (shown === picture ? null : shown));
        void readAgain([DOCUMENTS]);
        if (sessionId) void stamp(sessionId, id);
        else announce();
      },
      refusal: (error) => ['Upload Failed', messageOf(error)],
    });
  }

  return {
    picture: picture?.address ?? null,
    take: (address: string) => setPicture(newPicture(address)),
    retake: () => setPicture(null),
    handleUpload,
    uploading: saving,
  };
}
