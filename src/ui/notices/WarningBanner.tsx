/*
 * Draws a red sentence with an alert icon on a tinted strip, and whatever action the caller passes
 * after it.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { theme } from '../theme';

interface WarningBannerProps {
  text: string;
  /** Stands at the right end, normally what can be done about it. */
  action?: ReactNode;
}

/**
 * The text takes the spare width, which pushes the action to the right end and lets a long
 * sentence wrap instead of running under it.
 */
export const WarningBanner = ({ text, action }: WarningBannerProps) => (
  <View style={styles.banner}>
    <Feather name="alert-triangle" size={16} color="#B91C1C" />
    <Text style={styles.text}>{text}</Text>
    {action}
  </View>
);

const styles = StyleSheet.create({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.semantic.dangerSoft,
  },
  text: { flex: 1, fontSize: 13, lineHeight: 18, color: '#991B1B' },
});
