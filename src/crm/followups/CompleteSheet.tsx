import { useState } from 'react';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { useSingleRun } from '@/ui/useSingleRun';
import { changeRecord } from '../changeRecord';
import { TextField } from '../form/fields';
import { SubmitButton } from '../form/SubmitButton';
import type { FollowupRecord } from '../records';
import { completeFollowup } from './followups';

export function CompleteSheet({ followup, onClose }: { followup: FollowupRecord; onClose: () => void }) {
  const [note, setNote] = useState('');
  const [complete, completing] = useSingleRun(async () => {
    if (
      await changeRecord('Could not complete', () =>
        completeFollowup(followup.id, note.trim() || undefined, followup.company_id),
      )
    )
      onClose();
  });
  return (
    <BottomSheet onClose={onClose} title="Complete follow-up" message={followup.subject}>
      <TextField multiline placeholder="Outcome note (optional)" value={note} onChangeText={setNote} />
      <SubmitButton label="Mark Completed" busy={completing} onPress={complete} />
    </BottomSheet>
  );
}
