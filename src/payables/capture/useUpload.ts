import { StackActions } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { useAccess } from '@/app/access/access';
import { messageOf } from '@/app/backend/failures';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { DOCUMENTS } from '../documents/documents';
import { type Capture, newCapture, stampCaptureSession, uploadCapture } from './upload';

/** The picture under review, and its way to the backend. */
export function useUpload() {
  const sessionId = useRouteParams('DocumentCapture')?.captureSessionId;
  const { companyId } = useAuth();
  const { canOpen } = useAccess();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [picture, setPicture] = useState<string | null>(null);
  const tried = useRef<Capture & { isStored?: boolean }>(null);

  async function stamp(company: string, session: string, documentId: string) {
    try {
      await stampCaptureSession(company, session, documentId);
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
          { text: 'Try Again', onPress: () => void stamp(company, session, documentId) },
        ],
      );
    }
  }

  function announce(address: string) {
    // Back to the inbox that opened this screen, or to one in its place: the picture must not wait to be sent again.
    const toInbox = () => navigation.isFocused() && navigation.dispatch(StackActions.popTo('DocumentInbox'));
    showAlert(
      'Document Uploaded',
      'Your document is being processed by AI. You can check the status in the inbox.',
      [
        canOpen('DocumentInbox')
          ? { text: 'Go to Inbox', onPress: toInbox }
          : { text: 'Done', onPress: leave },
        { text: 'Capture Another', onPress: () => setPicture((shown) => (shown === address ? null : shown)) },
      ],
    );
  }

  const [handleUpload, uploading] = useSingleRun(async () => {
    if (!picture || !companyId) return;
    if (tried.current?.address !== picture) tried.current = newCapture(picture);
    const capture = tried.current;
    try {
      if (!capture.isStored) await uploadCapture(companyId, capture);
    } catch (error) {
      return showAlert('Upload Failed', messageOf(error));
    }
    capture.isStored = true;
    void readAgain([DOCUMENTS]);
    if (sessionId) await stamp(companyId, sessionId, capture.id);
    else announce(picture);
  });

  return { picture, setPicture, handleUpload, uploading };
}
