/*
 * Puts a heading in capitals, with an optional small icon, above whatever it is given.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import type { FeatherName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';

interface SectionProps {
  title: string;
  icon?: FeatherName;
  children: ReactNode;
}

export const Section = ({ title, icon, children }: SectionProps) => (
  <View style={styles.section}>
    <SectionHeading
      capitals
      title={title}
      icon={icon && <Feather name={icon} size={14} color={onGround.hint} />}
    />
    {children}
  </View>
);

/**
 * The gap also separates the children from one another, such as a field and the error notice below
 * it.
 */
const styles = StyleSheet.create({
  section: { gap: 8 },
});
