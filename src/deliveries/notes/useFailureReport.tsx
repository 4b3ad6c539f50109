import { useState } from 'react';
import { isPassing } from '@/app/backend/failures';
import { withTimeout } from '@/app/backend/requests';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { choose } from '@/ui/asking/ChoiceSheet';
import { PromptModal } from '@/ui/asking/PromptModal';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { takeEvidencePhoto } from '../completion/takeEvidencePhoto';
import { uploadPicture } from '../proof/pictures';
import { DELIVERY_FAILURE_REASONS } from '../vocabulary';
import { markDeliveryFailed } from './noteChanges';
import type { DeliveryDetailItem } from './noteLines';
import { readDeliveriesAgain } from './readDeliveriesAgain';

const options = <Label extends string>(labels: readonly Label[]) =>
  labels.map((label) => ({ label, value: label }));

/** After a failure the next driver brings everything again. */
const MARKS_ARE_LOST =
  'What you have marked as delivered will not count. If the customer keeps it, go back and complete the delivery for that part.';

/** A photo takes longer than other requests, and it is evidence. */
const PHOTO_LIMIT = 60_000;

/**
 * Asks the driver why a delivery failed and for a photo, then reports it. Every question can be cancelled. The screen has to
 * render `prompt`.
 */
export function useFailureReport(onReported: (noteId: string) => void) {
  const { user, companyId = '' } = useAuth();
  const [typingFor, setTypingFor] = useState<string>();

  const [submitFailure, reporting] = useSingleRun(
    async (noteId: string, reason: string, photo: string | null) => {
      try {
        const photoUrl = photo
          ? await withTimeout(uploadPicture(photo, `${noteId}-failure`, companyId), PHOTO_LIMIT).catch(
              () => undefined,
            )
          : undefined;
        // Asks first, since the driver has taken the photo as evidence.
        const question = 'The photo could not be sent. Report the failure without it?';
        if (photo && !photoUrl && !(await confirm('Photo Not Sent', question, 'Report'))) return;
        await markDeliveryFailed(noteId, companyId, user?.id ?? '', reason, photoUrl);
      } catch (error) {
        console.error('Failed to report delivery failure:', error);
        tellFailure(error, 'Error');
        if (!isPassing(error)) void readDeliveriesAgain();
        return;
      }
      onReported(noteId);
      void readDeliveriesAgain();
    },
  );

  async function askForPhoto(noteId: string, reason: string) {
    const answer = await choose({
      title: 'Add Photo?',
      message: 'Attach a photo showing the issue (optional)',
      options: options(['Skip', 'Take Photo']),
    });
    if (!answer) return;
    const photo =
      answer === 'Skip' ? null : await takeEvidencePhoto('Camera permission is needed to take a photo');
    await submitFailure(noteId, reason, photo);
  }

  const [report] = useSingleRun(
    async ({ id: noteId, items }: { id: string; items: DeliveryDetailItem[] }) => {
      const isAnyMarked = items.some(({ delivered_qty }) => delivered_qty > 0);
      const reason = await choose({
        title: 'Report Delivery Failure',
        message: isAnyMarked ? MARKS_ARE_LOST : 'Select a reason',
        options: options(DELIVERY_FAILURE_REASONS),
      });
      if (reason === 'Other') setTypingFor(noteId);
      else if (reason) await askForPhoto(noteId, reason);
    },
  );

  function handleOtherReasonConfirm(text: string) {
    if (!text.trim()) return showAlert('Required', 'Please enter a reason');
    setTypingFor(undefined);
    if (typingFor) void askForPhoto(typingFor, text.trim());
  }

  const prompt = (
    <PromptModal
      visible={!!typingFor}
      title="Failure Reason"
      message="Describe the issue"
      placeholder="Reason"
      confirmLabel="Next"
      onCancel={() => setTypingFor(undefined)}
      onConfirm={handleOtherReasonConfirm}
    />
  );
  return { report, reporting, prompt };
}
