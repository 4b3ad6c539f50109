/*
 * Draws the progress of the wizard as numbered circles joined by lines, from nothing but the step
 * index it is given. With step 2, the first two circles are teal with a checkmark, the third is
 * dark green and reads 3, and later ones keep the border colour and their number.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { DEEP_GREEN, SLATE, TEAL } from '@/ui/cards/inks';
import { Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { RECEIVE_STEPS } from './useWizard';

const { border, white } = theme.colors.neutral;

export const StepTrack = ({ step }: { step: number }) => (
  <Card style={styles.track}>
    {RECEIVE_STEPS.map((label, index) => {
      // Null means not reached yet; circle and texts then fall back to their own pale colours.
      const reached = index < step ? TEAL : index === step ? DEEP_GREEN : null;
      return (
        <View key={label} aria-current={index === step && 'step'} style={styles.step}>
          {index < RECEIVE_STEPS.length - 1 && (
            <View style={[styles.line, index < step && { backgroundColor: TEAL }]} />
          )}
          <View style={[styles.circle, { backgroundColor: reached ?? border }]}>
            {index < step ? (
              <Ionicons name="checkmark" size={16} color={white} />
            ) : (
              <Text style={[styles.label, { color: reached ? white : SLATE }]}>{index + 1}</Text>
            )}
          </View>
          <Text style={[styles.label, styles.name, { color: reached ?? SLATE }]}>{label}</Text>
        </View>
      );
    })}
  </Card>
);

/**
 * A line starts at the middle of its step and is one step wide, so it ends at the middle of the
 * next. Its top of 12 and height of 2 centre it on a circle 26 high.
 */
const styles = StyleSheet.create({
  track: { flexDirection: 'row', paddingHorizontal: 4, paddingVertical: 10 },
  step: { flex: 1, alignItems: 'center', gap: 4 },
  line: { position: 'absolute', top: 12, left: '50%', width: '100%', height: 2, backgroundColor: border },
  circle: { width: 26, height: 26, borderRadius: 13, alignItems: 'center', justifyContent: 'center' },
  name: { fontSize: 10, fontWeight: '500', textAlign: 'center' },
  label: { fontSize: 11, fontWeight: '600' },
});
