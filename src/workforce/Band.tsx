/*
 * Draws its children on a card filled with the HEADER_GRADIENT colours, running from the top left
 * corner to the bottom right. The caller's style comes after the card's own, so it wins where both
 * set a property.
 */
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { HEADER_GRADIENT } from '@/ui/screen/GradientHeader';

/** The bright card that holds a screen's main figure. */
export const Band = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <LinearGradient
    colors={HEADER_GRADIENT}
    start={{ x: 0, y: 0 }}
    end={{ x: 1, y: 1 }}
    style={[styles.band, style]}
  >
    {children}
  </LinearGradient>
);

const styles = StyleSheet.create({ band: { gap: 6, padding: 16, borderRadius: 16 } });
