/*
 * Holds the typed reason until it is sent or dropped. The picker mounts the prompt only while a
 * second visit is pending, so the field starts out empty each time.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';

interface RevisitPromptProps {
  customerName: string;
  onCancel: () => void;
  onStart: (reason: string) => void;
}

/** Asks why a customer with an open session gets a second one. */
export function RevisitPrompt({ customerName, onCancel, onStart }: RevisitPromptProps) {
  const [reason, setReason] = useState('');
  // A reason of spaces alone trims to nothing and keeps the button disabled. This matters because
  // the start derives forceNew from the reason: with an empty one, no second session would be
  // asked for. The trimmed text is what gets passed on.
  return (
    <BottomSheet
      visible
      title="Why a second visit?"
      message={`${customerName} already has a session open today. Recording the reason keeps a genuine return visit apart from an accidental double entry.`}
      onClose={onCancel}
    >
      <SheetBody>
        <TextField
          multiline
          autoFocus
          accessibilityLabel="Reason"
          placeholder="e.g. returned with spouse to confirm the order"
          value={reason}
          onChangeText={setReason}
        />
        <View style={styles.buttons}>
          <Button title="Cancel" variant="ghost" onPress={onCancel} />
          <Button title="Start new visit" disabled={!reason.trim()} onPress={() => onStart(reason.trim())} />
        </View>
      </SheetBody>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
