import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { endSalesSession } from '@/sales/sessions/sessions';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { chosenState } from '@/ui/chosenState';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { common } from '../parts';
import { SESSION_OUTCOMES } from './outcomes';

interface EndSessionSheetProps {
  sessionId: string;
  onEnded: (sessionId: string) => void;
  onClose: () => void;
}

export function EndSessionSheet({ sessionId, onEnded, onClose }: EndSessionSheetProps) {
  const [outcome, setOutcome] = useState<string>();
  const [notes, setNotes] = useState('');
  const [handleEndSession, ending] = useSingleRun(async () => {
    const { success, error } = await endSalesSession({
      sessionId,
      outcome,
      outcomeNotes: notes.trim() || undefined,
    });
    if (success) onEnded(sessionId);
    else showAlert('Error', error || 'Failed to end session.');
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
          {SESSION_OUTCOMES.map(({ value, label, icon, color }) => {
            const chosen = value === outcome;
            return (
              <Pressable
                key={value}
                accessibilityRole="button"
                accessibilityLabel={label}
                {...chosenState(chosen)}
                onPress={() => setOutcome(value)}
                style={[
                  common.row,
                  styles.outcome,
                  chosen && { borderColor: color, backgroundColor: `${color}15` },
                ]}
              >
                <Ionicons name={icon} size={20} color={chosen ? color : theme.colors.text.muted} />
                <Text style={[common.detail, chosen && { color, fontWeight: theme.fontWeight.bold }]}>
                  {label}
                </Text>
              </Pressable>
            );
          })}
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
  outcomes: { flexDirection: 'row', flexWrap: 'wrap', gap: theme.spacing.xs, marginBottom: theme.spacing.sm },
  outcome: {
    flexBasis: '45%',
    flexGrow: 1,
    minHeight: 52,
    paddingHorizontal: 10,
    borderWidth: 1.5,
    borderRadius: theme.radius.md,
    borderColor: theme.colors.neutral.border,
  },
});
