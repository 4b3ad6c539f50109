/*
 * Draws one step of a run, with its icon, title and outcome, and any controls below. It holds no
 * state and takes the presence of children as the sign of the current step.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { SopStepState } from '@/app/assistant/assistantRecords';
import { INDIGO, look } from './runnerStyles';

interface StepCardProps {
  title: string;
  state: SopStepState;
  /** The controls, which only the current step has. */
  children?: ReactNode;
}

export function StepCard({ title, state: { status, value }, children }: StepCardProps) {
  const isCurrent = !!children;
  const isDone = status === 'done';
  // A skipped step shows that word and a done one its recorded value, such as "12". A pending
  // step, or a done one without a value, gives something falsy, and no line is drawn.
  const outcome = status === 'skipped' ? 'skipped' : isDone && value;
  return (
    <View style={[look.card, isCurrent && styles.current]}>
      <View style={look.row}>
        <Ionicons
          name={isDone ? 'checkmark-circle' : 'ellipse-outline'}
          size={22}
          color={isDone ? '#059669' : isCurrent ? INDIGO : '#cbd5e1'}
        />
        <View style={look.fills}>
          <Text style={[look.title, status !== 'pending' && styles.handled]}>{title}</Text>
          {outcome ? <Text style={look.text}>{outcome}</Text> : null}
        </View>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  current: { borderColor: INDIGO, backgroundColor: '#eef2ff' },
  handled: { color: '#64748b', textDecorationLine: 'line-through' },
});
