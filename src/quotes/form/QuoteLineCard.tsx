/*
 * Draws one quote line as a card with its product and supplier links, name, four number fields and
 * amount. The card keeps no copy of the line: an edit goes up as a function from the current line
 * to the new one, together with the line's key, and comes back through `row`. The name is passed
 * on at each keystroke, while a number waits in its field until the editing ends. The card is
 * memoized, so the callbacks have to stay the same between renders for the other cards to be
 * skipped.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { QuoteLine } from '@/quotes/quoteRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { TextLink } from '@/ui/buttons/TextLink';
import { TextField } from '@/ui/fields/TextField';
import type { NumberFields } from '@/ui/fields/useNumberFields';
import { theme } from '@/ui/theme';
import { lineDiscount, lineTaxable } from '../rules/lineArithmetic';
import { discountPerUnit, LINE_NUMBERS, renameLine } from './formLines';
import { LineNumberField, type OpenField } from './LineNumberField';
import type { DraftLine } from './quoteDraft';

interface QuoteLineCardProps {
  /**
   * The key names the line in each callback. It belongs to the draft and is not part of the
   * `QuoteLine` inside.
   */
  row: DraftLine;
  /** The discount is above what the employee may give. */
  overLimit: boolean;
  /**
   * One ref shared by the number fields of the form. Typing in a field puts that field's commit
   * here, and a commit that succeeds sets it back to null.
   */
  openField: OpenField;
  /**
   * A number field calls this when its text becomes unreadable or too large. The function it
   * returns is the effect's cleanup, which runs when the error changes or goes away, or the card
   * is removed.
   */
  holdSave: NumberFields['hold'];
  /**
   * Takes a change and not a finished line, because a number is committed late. If the name was
   * changed in the meantime, the change is applied to the line with the new name and loses
   * nothing.
   */
  onChange: (key: string, change: (line: QuoteLine) => QuoteLine) => void;
  onRemove: (key: string) => void;
  onPick: (kind: 'product' | 'supplier', key: string) => void;
}

/** One line of the quote form. */
export const QuoteLineCard = memo(function QuoteLineCard({
  row: { key, line },
  overLimit,
  openField,
  holdSave,
  onChange,
  onRemove,
  onPick,
}: QuoteLineCardProps) {
  // The discount on the whole line, for the foot of the card; the Disc/Unit field shows that of
  // one unit. A typed 5 on 3 units gives 15 here.
  const discount = lineDiscount(line);
  // A plain function that returns the element, not a component: a component defined in here would
  // be a new type on each render, and React would remount the field and lose its cursor and text.
  // The shares are 8, 13, 7 and 11, together 39, so the unit price gets a third of the width that
  // the gaps leave.
  const number = (
    label: string,
    value: number,
    change: (line: QuoteLine, value: number) => QuoteLine,
    share: number,
    more: { wrong?: boolean; max?: number } = {},
  ) => (
    <LineNumberField
      label={label}
      value={value}
      onCommit={(typed) => onChange(key, (current) => change(current, typed))}
      openField={openField}
      share={share}
      holdSave={holdSave}
      {...more}
    />
  );
  // A line above the limit is marked twice, on the card and on its discount field. The amount at
  // the foot adds the tax to the taxable part, and a line without a `tax_amount` counts as
  // untaxed.
  return (
    <View style={[styles.card, overLimit && styles.overLimit]}>
      <View style={styles.row}>
        <TextLink
          icon="pricetag-outline"
          style={styles.link}
          title={line.product_id ? 'Change product' : 'From catalog (optional)'}
          onPress={() => onPick('product', key)}
        />
        <IconButton
          small
          icon="trash-outline"
          label="Remove item"
          color={theme.colors.semantic.danger}
          onPress={() => onRemove(key)}
        />
      </View>
      <TextField
        accessibilityLabel="Item name"
        placeholder={line.is_custom ? 'Custom item name' : 'Product / service name'}
        value={line.name}
        onChangeText={(name) => onChange(key, (current) => renameLine(current, name))}
      />
      <View style={[styles.row, styles.origin]}>
        <Pressable
          accessibilityRole="button"
          onPress={() => onPick('supplier', key)}
          style={({ pressed }) => [styles.supplier, pressed && styles.pressed]}
        >
          <Ionicons name="business-outline" size={14} color={theme.colors.text.secondary} />
          <Text style={[styles.supplierName, !line.supplier_name && styles.none]}>
            {line.supplier_name || 'Select supplier'}
          </Text>
        </Pressable>
        {line.is_custom && <Text style={styles.sku}>SKU {line.sku || 'auto'}</Text>}
      </View>
      <View style={styles.numbers}>
        {number('Qty', line.quantity, LINE_NUMBERS.quantity, 8)}
        {number('Unit Price', line.unit_price, LINE_NUMBERS.unitPrice, 13)}
        {number('Tax %', line.tax_percentage ?? 0, LINE_NUMBERS.tax, 7, { max: 100 })}
        {number('Disc/Unit', discountPerUnit(line), LINE_NUMBERS.discount, 11, { wrong: overLimit })}
      </View>
      <View style={styles.totals}>
        {discount > 0 && <Text style={styles.discount}>−{formatCurrency(discount)} disc</Text>}
        <Text style={styles.total}>{formatCurrency(lineTaxable(line) + (line.tax_amount ?? 0))}</Text>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  link: { flexShrink: 1 },
  card: {
    gap: 12,
    paddingVertical: 12,
    paddingHorizontal: 8,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.surface,
  },
  overLimit: { borderColor: theme.colors.semantic.danger, backgroundColor: '#FEF2F2' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  origin: { flexWrap: 'wrap', rowGap: 6 },
  supplier: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    gap: 6,
    minHeight: 32,
    paddingHorizontal: 10,
    borderRadius: 16,
    backgroundColor: theme.colors.neutral.card,
  },
  supplierName: { flexShrink: 1, fontSize: 13, color: theme.colors.text.primary },
  none: { color: theme.colors.text.muted },
  sku: { flexShrink: 1, fontSize: 11, color: theme.colors.text.secondary },
  numbers: { flexDirection: 'row', gap: 4 },
  // Large amounts stand below one another.
  totals: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    justifyContent: 'flex-end',
    columnGap: 10,
  },
  discount: { fontSize: 12, color: theme.colors.semantic.danger },
  total: {
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.bold,
    color: theme.colors.text.primary,
  },
  pressed: { opacity: 0.6 },
});
