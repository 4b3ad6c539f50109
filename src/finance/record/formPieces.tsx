/*
 * Lays out a titled block of the form, with an optional icon beside the heading and the given
 * content below it.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { FeatherName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';

interface SectionProps {
  title: string;
  icon?: FeatherName;
  children: ReactNode;
}

/**
 * The header role lets screen reader users recognise the title as a heading. The icon carries no
 * label, so the title has to make sense alone.
 */
export const Section = ({ title, icon, children }: SectionProps) => (
  <View style={styles.section}>
    <View style={styles.head}>
      {icon && <Feather name={icon} size={13} color={onGround.hint} />}
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: 8 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: {
    fontSize: 12,
    fontWeight: '600',
    letterSpacing: 0.8,
    textTransform: 'uppercase',
    color: onGround.hint,
  },
});
