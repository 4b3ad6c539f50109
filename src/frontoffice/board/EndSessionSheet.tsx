import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { failureOf } from '@/sales/failedAnswer';
import { useSession } from '@/sales/sessions/SessionContext';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { tellFailure } from '@/ui/saving/tellFailure';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { common } from '../commonStyles';
import { SESSION_OUTCOMES } from './outcomes';

interface EndSessionSheetProps {
  sessionId: string;
  onEnded: (sessionId: string) => void;
  onClose: () => void;
}

export function EndSessionSheet({ sessionId, onEnded, onClose }: EndSessionSheetProps) {
  const { endSession } = useSession();
  const [outcome, setOutcome] = useState<string>();
  const [notes, setNotes] = useState('');
  const [handleEndSession, ending] = useSingleRun(async () => {
    const answer = await endSession({
      sessionId,
      outcome,
      outcomeNotes: notes.trim() || undefined,
    });
    if (answer.success) onEnded(sessionId);
    else tellFailure(failureOf(answer, 'Failed to end session.'), 'Error');
  });

  return (
    <BottomSheet
      firm
      visible
      title="End Session"
      message="Select the outcome for this session"
      onClose={onClose}
    >
      <ScrollView keyboardShouldPersistTaps="handled">
        <View style={styles.outcomes}>
          <ChoiceChips
            paired
            options={SESSION_OUTCOMES.map((each) => ({ ...each, soft: `${each.color}15` }))}
            selected={outcome}
            onSelect={setOutcome}
          />
        </View>
        <TextField
          multiline
          accessibilityLabel="Notes"
          placeholder="Add notes (optional)..."
          value={notes}
          onChangeText={setNotes}
        />
      </ScrollView>
      <View style={common.row}>
        <Button title="Cancel" variant="secondary" onPress={onClose} />
        <Button
          title="End Session"
          variant="danger"
          disabled={!outcome}
          loading={ending}
          onPress={handleEndSession}
          style={common.fill}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  outcomes: { marginBottom: theme.spacing.sm },
});
