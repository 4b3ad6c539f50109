import Ionicons from '@expo/vector-icons/Ionicons';
import { BlurView } from 'expo-blur';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { Dimensions, Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { Line } from '../feedKit';
import { feedColors, feedLayout, feedText, glassIntensity } from '../feedTheme';
import { relativeTime } from '../social/relativeTime';

interface PostFrameProps {
  glass?: boolean;
  /** Fills most of the screen, and grows only where a small one would cut it off. */
  tall?: boolean;
  children: ReactNode;
}

/** Measured once, so that no post changes its height with the keyboard. */
const TALL = Math.round(Dimensions.get('window').height * 0.85);

export function PostFrame({ glass, tall, children }: PostFrameProps) {
  const width = useWindowDimensions().width - 24;
  return (
    <View style={[styles.post, { width }, tall && { minHeight: TALL }]}>
      {glass && <BlurView tint="dark" intensity={glassIntensity.post} style={StyleSheet.absoluteFill} />}
      <LinearGradient
        colors={[feedColors.elevated, feedColors.card]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={StyleSheet.absoluteFill}
      />
      {children}
    </View>
  );
}

interface PostBodyProps {
  spoken: string;
  icon: IconName;
  pill: string;
  at?: string | null;
  onPress: () => void;
  children: ReactNode;
}

/** The part of a post that opens its story. Other buttons stand beside it: a screen reader finds none within a button. */
export function PostBody({ spoken, icon, pill, at, onPress, children }: PostBodyProps) {
  return (
    <Pressable accessibilityRole="button" accessibilityLabel={spoken} onPress={onPress} style={styles.body}>
      <View style={feedLayout.spread}>
        <View style={styles.pill}>
          <Ionicons name={icon} size={13} color={feedColors.accent} />
          <Line style={[feedText.eyebrow, styles.pillText]}>{pill.toUpperCase()}</Line>
        </View>
        <Line style={feedText.muted}>{relativeTime(at)}</Line>
      </View>
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  post: {
    gap: 12,
    padding: 15,
    overflow: 'hidden',
    borderRadius: 22,
    borderWidth: 1,
    borderColor: feedColors.border,
  },
  body: { flexGrow: 1, gap: 12 },
  pill: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: 12,
    backgroundColor: 'rgba(70,215,160,0.12)',
  },
  pillText: { flexShrink: 1, color: feedColors.accent },
});
