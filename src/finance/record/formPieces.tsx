import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { chosenState } from '@/ui/chosenState';
import type { FeatherName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';

interface SectionProps {
  title: string;
  icon?: FeatherName;
  children: ReactNode;
}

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

interface ChipsProps<Chip> {
  chips: readonly Chip[];
  selectedId?: string;
  onSelect: (chip: Chip) => void;
}

export function Chips<Chip extends { id: string; label: string; icon?: FeatherName }>({
  chips,
  selectedId,
  onSelect,
}: ChipsProps<Chip>) {
  return (
    <View style={styles.chips}>
      {chips.map((chip) => {
        const chosen = chip.id === selectedId;
        const color = chosen ? '#FFFFFF' : '#374151';
        return (
          <Pressable
            key={chip.id}
            accessibilityRole="button"
            accessibilityLabel={chip.label}
            {...chosenState(chosen)}
            onPress={() => onSelect(chip)}
            style={[styles.chip, chosen && styles.chosen]}
          >
            {chip.icon && <Feather name={chip.icon} size={15} color={color} />}
            <Text style={[styles.label, { color }]}>{chip.label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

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
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 40,
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: '#FFFFFF',
  },
  chosen: { backgroundColor: '#3B82F6' },
  label: { fontSize: 14, fontWeight: '600' },
});
