/*
 * Draws the controls for punching: two round buttons for in and out, two smaller ones for breaks,
 * and the state of the position. The latest punch decides which round button stands out and which
 * break button can be pressed. A press only reports its type to the owner, which sends the punch
 * and hands back `locked` and `submitting`.
 */
import Feather from '@expo/vector-icons/Feather';
import { useState } from 'react';
import {
  ActivityIndicator,
  Animated,
  Platform,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { workforceStyles } from '@/workforce/workforceStyles';
import { nextPunches, type PunchType } from '../shiftRules';
import type { Whereabouts } from '../usePosition';
import { PositionRow } from './PositionRow';

/**
 * Every punch type needs an entry here, since the buttons look up their caption, icon and colour
 * by type. The wording is seen from the workplace: starting a break is "Break Out", ending it is
 * "Break In".
 */
const BUTTONS = {
  IN: { caption: 'Punch In', icon: 'log-in', color: '#10B981' },
  OUT: { caption: 'Punch Out', icon: 'log-out', color: '#EF4444' },
  BREAK_START: { caption: 'Break Out', icon: 'pause', color: '#F59E0B' },
  BREAK_END: { caption: 'Break In', icon: 'play', color: '#0EA5E9' },
} as const;

interface PunchPanelProps {
  /** Null while the day's punches aren't known. */
  latest: PunchType | null | undefined;
  whereabouts: Whereabouts;
  /**
   * Blocks all four buttons, whereas `submitting` only brings up the spinner.
   */
  locked: boolean;
  submitting: boolean;
  onPunch: (type: PunchType) => void;
}

export function PunchPanel({ latest, whereabouts, locked, submitting, onPunch }: PunchPanelProps) {
  const { bottom } = useSafeAreaInsets();
  // On a narrow phone "OUT" moves in, from under the assistant's button.
  const gap = useWindowDimensions().width < 360 ? 14 : 48;
  // The suggestion is only a hint: IN and OUT can both be pressed whichever is suggested. The
  // break buttons do follow the rules, so a break can't be ended here unless `canEndBreak` says
  // so.
  const { suggested, canStartBreak, canEndBreak } = nextPunches(latest);
  // Without a position no punch can be made, not even for a break.
  const disabled = locked || !whereabouts.position;
  return (
    <View style={[styles.panel, { paddingBottom: Math.max(bottom, 12) }]}>
      <View style={[styles.rounds, { gap }]}>
        {(['IN', 'OUT'] as const).map((type) => (
          <RoundButton
            key={type}
            type={type}
            disabled={disabled}
            suggested={type === suggested}
            busy={submitting && type === suggested}
            onPunch={onPunch}
          />
        ))}
      </View>
      <View style={workforceStyles.row}>
        <BreakButton type="BREAK_START" disabled={disabled || !canStartBreak} onPunch={onPunch} />
        <BreakButton type="BREAK_END" disabled={disabled || !canEndBreak} onPunch={onPunch} />
      </View>
      <PositionRow {...whereabouts} />
    </View>
  );
}

/**
 * Takes `onPunch` from the panel's props, so the two signatures can't drift apart.
 */
interface ButtonProps extends Pick<PunchPanelProps, 'onPunch'> {
  type: PunchType;
  disabled: boolean;
}

/**
 * Shows the type itself inside the circle and the caption below it. While busy, a spinner takes
 * the place of icon and type.
 */
function RoundButton({
  type,
  disabled,
  suggested,
  busy,
  onPunch,
}: ButtonProps & { suggested: boolean; busy: boolean }) {
  const { caption, icon, color } = BUTTONS[type];
  // Held in state so that the same animated value lasts from one drawing to the next; a new one
  // each time would break off the animation.
  const [scale] = useState(() => new Animated.Value(1));
  const press = () => {
    // The browser has no native animation driver, so the animation runs in JavaScript there.
    const to = (toValue: number) =>
      Animated.timing(scale, { toValue, duration: 100, useNativeDriver: Platform.OS !== 'web' });
    // Shrinks to 88% and back in 200 milliseconds. The punch is reported at once, without waiting
    // for the animation.
    Animated.sequence([to(0.88), to(1)]).start();
    onPunch(type);
  };
  // A busy button keeps its full strength even when disabled, so that the spinner stays clear;
  // otherwise a disabled one fades to 40%.
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={caption}
      aria-busy={busy}
      disabled={disabled}
      onPress={press}
      style={[styles.roundFrame, disabled && !busy && styles.disabled]}
    >
      <Animated.View
        style={[
          styles.round,
          { backgroundColor: color, transform: [{ scale }] },
          suggested && styles.suggested,
        ]}
      >
        {busy ? (
          <ActivityIndicator color="#FFFFFF" />
        ) : (
          <>
            <Feather name={icon} size={24} color="#FFFFFF" />
            <Text style={[workforceStyles.title, workforceStyles.white]}>{type}</Text>
          </>
        )}
      </Animated.View>
      <Text style={workforceStyles.small}>{caption}</Text>
    </Pressable>
  );
}

/**
 * Leaves the disabled look to the shared button; the caller has already combined the lock, the
 * position and the break rules.
 */
function BreakButton({ type, disabled, onPunch }: ButtonProps) {
  const { caption, icon, color } = BUTTONS[type];
  return (
    <Button
      title={caption}
      icon={`feather:${icon}`}
      color={color}
      disabled={disabled}
      style={styles.break}
      onPress={() => onPunch(type)}
    />
  );
}

const styles = StyleSheet.create({
  panel: {
    gap: 10,
    padding: 16,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    backgroundColor: '#FFFFFF',
  },
  rounds: { flexDirection: 'row', justifyContent: 'center' },
  roundFrame: { alignItems: 'center', gap: 4 },
  round: {
    width: 84,
    height: 84,
    borderRadius: 42,
    borderWidth: 5,
    borderColor: '#FFFFFF',
    alignItems: 'center',
    justifyContent: 'center',
  },
  suggested: { ...theme.shadow.modal, shadowOpacity: 0.35, borderColor: 'rgba(255,255,255,0.55)' },
  break: { flex: 1, paddingHorizontal: 4 },
  disabled: { opacity: 0.4 },
});
