/*
 * Draws the stages of a record as a row of circles joined by lines, each with its label and a line
 * of text below. A done stage gets a check mark, a partial one a half-filled circle and any other
 * a dot. Without `counts` the first stage that isn't done is stressed; with it, the stages that
 * have been reached are.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, View } from 'react-native';
import { Line } from '../feedKit';
import { shortDate } from '../feedTexts';
import { feedColors } from '../feedTheme';
import type { JourneyStage } from './threadRecords';

/**
 * A date wins over the state. Without one, a done stage shows no text, since "Pending" would be
 * false there.
 */
function dateLine({ date, state }: JourneyStage) {
  if (date) return shortDate(date);
  if (state === 'partial') return 'Partly';
  return state === 'done' ? null : 'Pending';
}

interface LifecycleStepperProps {
  stages: JourneyStage[];
  /** Shows each stage's count in place of its date, and lights what is reached in place of what is next. */
  counts?: boolean;
}

export function LifecycleStepper({ stages, counts }: LifecycleStepperProps) {
  // The first stage that isn't done: the states done, partial, pending give 1. It is -1 when all
  // are done, and also with `counts`, so that no circle matches it.
  const current = counts ? -1 : stages.findIndex(({ state }) => state !== 'done');
  return (
    <View style={styles.steps}>
      {stages.map((stage, at) => {
        const [done, partial] = [stage.state === 'done', stage.state === 'partial'];
        // Decides only the colour of the label. For done, partial, pending, the second label is
        // bright without `counts`, and the first two are with it.
        const bright = counts ? done || partial : at === current;
        return (
          <View key={stage.key} style={[styles.step, counts && styles.narrow]}>
            {at < stages.length - 1 && (
              <View style={styles.gap}>
                <View style={[styles.link, done && styles.lit]} />
              </View>
            )}
            <View
              style={[
                styles.circle,
                (done || partial || at === current) && styles.ringed,
                done && styles.lit,
              ]}
            >
              {done && <Ionicons name="checkmark" size={14} color={feedColors.background} />}
              {partial && <View style={[styles.half, styles.lit]} />}
              {!done && !partial && <View style={[styles.dot, at === current && styles.lit]} />}
            </View>
            <Line style={[styles.label, bright && styles.bright]}>{stage.label}</Line>
            <Line style={styles.date}>{counts ? stage.count : dateLine(stage)}</Line>
          </View>
        );
      })}
    </View>
  );
}

const GREY = '#4A5752';

/**
 * `gap` runs from the middle of one step to the middle of the next, which works because the steps
 * are equally wide. Its top of 10 plus half the line's height of 2 gives 11, the middle of a
 * circle 22 high. The line's margin of 14 exceeds the radius of 11, leaving 3 free beside each
 * circle. `half` relies on the circle's hidden overflow to get its round edge.
 */
const styles = StyleSheet.create({
  steps: { flexDirection: 'row', justifyContent: 'center' },
  step: { flex: 1, alignItems: 'center', gap: 3 },
  narrow: { maxWidth: 70 },
  gap: { position: 'absolute', top: 10, left: '50%', width: '100%' },
  link: { height: 2, marginHorizontal: 14, backgroundColor: GREY },
  circle: {
    width: 22,
    height: 22,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 11,
    borderWidth: 2,
    borderColor: GREY,
  },
  ringed: { borderColor: feedColors.accent },
  half: { position: 'absolute', top: 0, bottom: 0, left: 0, width: '50%' },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: GREY },
  lit: { backgroundColor: feedColors.accent },
  label: { fontSize: 11, fontWeight: '600', color: feedColors.textSecondary },
  bright: { color: feedColors.textPrimary },
  date: { fontSize: 10, color: feedColors.textMuted },
});
