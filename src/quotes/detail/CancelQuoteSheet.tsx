/*
 * Asks why a quotation is being cancelled and hands the reason to the parent, which does the
 * cancelling and controls `visible` and `busy`. Only the typed text is held here.
 */
import { useEffect, useState } from 'react';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';

interface CancelQuoteSheetProps {
  visible: boolean;
  busy: boolean;
  /**
   * Gets the text as typed; blanks around it are not trimmed.
   */
  onConfirm: (reason: string) => void;
  onKeep: () => void;
}

/** Asks for the reason that stays with a cancelled quotation. */
export function CancelQuoteSheet({ visible, busy, onConfirm, onKeep }: CancelQuoteSheetProps) {
  const [reason, setReason] = useState('');
  // The state outlives a hidden sheet, so it is emptied on opening; otherwise the last reason
  // would still stand there.
  useEffect(() => {
    if (visible) setReason('');
  }, [visible]);
  // A reason of blanks only keeps the danger button disabled, and `busy` prevents a second press.
  // Keeping the quotation stays possible throughout.
  return (
    <BottomSheet
      visible={visible}
      firm
      title="Cancel Quotation"
      message="The quotation stays in history with the reason recorded against it. Nothing is deleted."
      onClose={onKeep}
    >
      <SheetBody>
        <TextField
          label="REASON (REQUIRED)"
          placeholder="e.g. Customer changed the specification"
          multiline
          value={reason}
          onChangeText={setReason}
        />
        <Button
          title={busy ? 'Cancelling...' : 'Cancel Quotation'}
          variant="danger"
          disabled={busy || !reason.trim()}
          onPress={() => onConfirm(reason)}
        />
        <Button title="Keep Quotation" variant="ghost" onPress={onKeep} />
      </SheetBody>
    </BottomSheet>
  );
}
