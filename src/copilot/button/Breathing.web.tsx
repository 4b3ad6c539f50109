import { StyleSheet, View, type ViewStyle } from 'react-native';
import type * as Native from './Breathing';

/**
 * The assistant's button slowly grows and shrinks. Browsers animate it with CSS, since a script would use the processor all
 * day.
 */
export const Breathing: typeof Native.Breathing = ({ children }) => (
  <View style={styles.breath}>{children}</View>
);

const styles = StyleSheet.create({
  breath: {
    animationKeyframes: [{ from: { transform: 'scale(1)' }, to: { transform: 'scale(1.05)' } }],
    animationDuration: '1700ms',
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
  } as ViewStyle,
});
