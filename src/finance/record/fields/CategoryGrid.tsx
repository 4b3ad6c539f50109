/*
 * Lays the given categories out as bordered cards, three to a row, and passes the whole category
 * object to `onSelect` when its card is pressed. It marks no card as chosen and keeps no state.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { theme } from '@/ui/theme';
import type { PaymentCategory } from '../categories';
import { Section } from './Section';

interface CategoryGridProps {
  categories: PaymentCategory[];
  onSelect: (category: PaymentCategory) => void;
}

export const CategoryGrid = ({ categories, onSelect }: CategoryGridProps) => (
  <Section title="Select Type">
    <View style={styles.grid}>
      {categories.map((category) => (
        <View key={category.id} style={styles.cell}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={category.shortLabel}
            onPress={() => onSelect(category)}
            style={({ pressed }) => [styles.card, { borderColor: category.color }, pressed && styles.pressed]}
          >
            <IconTile
              icon={`feather:${category.icon}`}
              color={category.color}
              background={category.bgColor}
              size={46}
              round
            />
            <Text numberOfLines={1} style={styles.label}>
              {category.shortLabel}
            </Text>
          </Pressable>
        </View>
      ))}
    </View>
  </Section>
);

/**
 * Padding counts within a cell's width, so three cells take 99.99% and fit on one line; a margin
 * on the cells would push the third onto the next. The grid's margin of -5 cancels the outer
 * padding, leaving the cards flush with the section's edges and 10 apart.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -5 },
  cell: { width: '33.33%', padding: 5 },
  card: {
    alignItems: 'center',
    gap: 8,
    paddingVertical: 16,
    borderRadius: 14,
    borderWidth: 1.5,
    backgroundColor: '#FFFFFF',
  },
  label: { fontSize: 13, fontWeight: '600', color: theme.colors.text.primary },
  pressed: { opacity: 0.7 },
});
