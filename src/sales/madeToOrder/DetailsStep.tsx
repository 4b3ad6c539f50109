/*
 * Lets the user complete the draft and add it to the cart. The fields read their values from the
 * builder's draft and write single properties back through `change`, so going back a step loses
 * nothing that this component holds. The earlier choices are repeated on top for checking, and the
 * button at the bottom shows the amount for the whole quantity.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { currencyMark, formatCurrency } from '@/ui/amounts/money';
import { NumberField } from '@/ui/fields/NumberField';
import { Stepper } from '@/ui/fields/Stepper';
import { TextField } from '@/ui/fields/TextField';
import { LARGEST_AMOUNT } from '@/ui/fields/typedNumber';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { Button, Card } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { KINDS, type Kind, priceOf } from './customDraft';
import type { AddCustomItem } from './useAddCustomItem';
import type { CustomBuilder } from './useCustomBuilder';

interface DetailsStepProps {
  builder: CustomBuilder;
  item: AddCustomItem;
  frame: ScreenFrame;
}

/** The last step: sizes, prices and times, and the way into the cart. */
export function DetailsStep({ builder, item: { add, adding }, frame }: DetailsStepProps) {
  const { draft, change } = builder;
  // Shared by both price fields, so text that can't be read in either of them blocks the button,
  // even the optional cost price.
  const numbers = useNumberFields();
  // The price of one piece. At 150 and a quantity of 2 the button shows the amount for 300; while
  // the price is 0 the item can't be added.
  const price = priceOf(draft);
  // The frame's inset takes the place of the content's own top padding, so 16 is added to it;
  // `paddingTop` has to follow the spread to win. The selling price is limited to the largest
  // amount divided by the quantity, which keeps the total within that amount: with 4 pieces, one
  // may cost a quarter of it. Raising the quantity therefore lowers the limit.
  return (
    <>
      <ScrollView
        {...frame.scrollProps}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          { ...frame.contentInset, paddingTop: frame.contentInset.paddingTop + 16 },
        ]}
      >
        <ProductSummary {...builder} />
        <Card style={styles.card}>
          <TextField
            label="Color (Optional)"
            fitHint
            placeholder="e.g., Walnut Brown, White, Natural"
            value={draft.color}
            onChangeText={(color) => change({ color })}
          />
          <TextField
            label="Dimensions / Size (Optional)"
            fitHint
            placeholder="e.g., 6ft x 3ft, King Size, Custom"
            value={draft.dimensions}
            onChangeText={(dimensions) => change({ dimensions })}
          />
          <View style={styles.row}>
            <Text style={styles.label}>Quantity</Text>
            <Stepper
              value={draft.quantity}
              name="quantity"
              onStep={(step) => change({ quantity: Math.max(1, draft.quantity + step) })}
            />
          </View>
          <NumberField
            label="Cost Price (Optional)"
            placeholder="0"
            prefix={currencyMark()}
            fields={numbers}
            value={draft.costPrice}
            onChange={(costPrice) => change({ costPrice })}
          />
          <NumberField
            label="Selling Price *"
            placeholder="Enter selling price"
            prefix={currencyMark()}
            fields={numbers}
            max={LARGEST_AMOUNT / draft.quantity}
            value={draft.sellingPrice}
            onChange={(sellingPrice) => change({ sellingPrice })}
          />
          <View style={styles.row}>
            <Text style={styles.label}>Estimated Delivery (Days)</Text>
            <Stepper
              value={draft.estimatedDays}
              unit=" days"
              name="delivery days"
              onStep={(step) => change({ estimatedDays: Math.max(1, draft.estimatedDays + 5 * step) })}
            />
          </View>
          <TextField
            multiline
            numberOfLines={3}
            label="Special Instructions (Optional)"
            placeholder="Any special requirements or notes..."
            value={draft.notes}
            onChangeText={(notes) => change({ notes })}
          />
        </Card>
      </ScrollView>
      <BottomActionBar>
        <Button
          title={adding ? 'Adding...' : `Add to Cart • ${formatCurrency(price * draft.quantity)}`}
          size="lg"
          fullWidth
          disabled={adding || !price || numbers.unreadable}
          // Dimmed twice, the word could hardly be read.
          style={[styles.add, adding && { opacity: 1 }]}
          onPress={add}
        />
      </BottomActionBar>
    </>
  );
}

/**
 * Complete by its type, so a new kind needs a label here before the code compiles.
 */
const LABELS: Record<Kind, string> = {
  category: 'Category:',
  subcategory: 'Type:',
  material: 'Material:',
  finish: 'Finish:',
  supplier: 'Supplier:',
};

/**
 * The category keeps its row even without a choice, with the value left blank, while other kinds
 * appear only once chosen. With just Sofas and Teak chosen there are two rows, in the order of
 * `KINDS`.
 */
function ProductSummary({ draft }: Pick<CustomBuilder, 'draft'>) {
  return (
    <Card style={styles.summary}>
      <Text accessibilityRole="header" style={styles.title}>
        Product Summary
      </Text>
      {KINDS.map((kind) =>
        kind === 'category' || draft.choices[kind] ? (
          <View key={kind} style={styles.row}>
            <Text style={styles.label}>{LABELS[kind]}</Text>
            <Text style={styles.value}>{draft.choices[kind]?.name}</Text>
          </View>
        ) : null,
      )}
    </Card>
  );
}

/**
 * Label and value may both shrink, so a long name wraps within the row instead of running past its
 * edge.
 */
const styles = StyleSheet.create({
  /** Leaves room for the amount on a narrow phone. */
  add: { paddingHorizontal: theme.spacing.xs },
  content: { gap: theme.spacing.sm, padding: theme.spacing.md },
  summary: { gap: 6 },
  card: { gap: theme.spacing.md },
  title: {
    marginBottom: 4,
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: theme.spacing.sm },
  label: {
    flexShrink: 1,
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  value: { flexShrink: 1, fontSize: theme.fontSize.sm, color: theme.colors.text.primary, textAlign: 'right' },
});
