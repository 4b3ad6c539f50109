/*
 * Asks for the reason for a rejection and hands it to the caller, which sends it and controls
 * `busy` and closing.
 */
import { useState } from 'react';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { Sheet } from '../../Sheet';

interface RejectSheetProps {
  busy: boolean;
  onConfirm: (reason: string) => void;
  onClose: () => void;
}

export function RejectSheet({ busy, onConfirm, onClose }: RejectSheetProps) {
  // Confirming is disabled while this is blank after trimming, so spaces alone cannot be sent, and
  // " No cover " is passed on as "No cover".
  const [reason, setReason] = useState('');
  return (
    <Sheet title="Reject Leave" onClose={onClose}>
      <TextField
        label="Reason for rejection *"
        placeholder="Enter reason for rejection..."
        multiline
        numberOfLines={4}
        value={reason}
        onChangeText={setReason}
      />
      <Button
        title="Confirm Rejection"
        variant="danger"
        disabled={!reason.trim()}
        loading={busy}
        onPress={() => onConfirm(reason.trim())}
      />
    </Sheet>
  );
}
