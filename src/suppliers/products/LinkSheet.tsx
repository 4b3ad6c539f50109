/*
 * Form for linking a product to a supplier, or for editing the terms of such a link. The fields
 * are held as typed; on each render termsOf turns them into the input to save, and linkProblem
 * gives the message that blocks saving. RelationSheet creates or updates depending on whether a
 * stored link came with the sheet. The product is held twice: its id in the form, which is saved,
 * and the whole object in its own state, which is only shown.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useTenant } from '@/app/useTenant';
import { PickerField } from '@/ui/asking/PickerField';
import type { OpenSheet } from '@/ui/asking/useSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { AMBER } from '@/ui/cards/inks';
import { TextField } from '@/ui/fields/TextField';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { theme } from '@/ui/theme';
import { RelationSheet } from '../relations/RelationSheet';
import { useFields } from '../relations/useFields';
import { linkFormOf, linkProblem, termsOf } from './linkForm';
import { ProductPicker } from './ProductPicker';
import { linkProductToSupplier, type SupplierProductLinkRecord, updateSupplierProduct } from './productLinks';

/**
 * Serves both as the visible text and as the accessibility label, so the two can't drift apart.
 */
const MARK = 'Mark as Preferred Supplier for this Product';

interface LinkSheetProps {
  supplierId: string;
  /**
   * The subject is the link to edit, or null for a new one.
   */
  sheet: OpenSheet<SupplierProductLinkRecord | null>;
  entry: NewRecord;
  /** The products that the supplier has already. */
  linked: ReadonlySet<string>;
}

export function LinkSheet({ supplierId, sheet: { subject: stored, close }, entry, linked }: LinkSheetProps) {
  // A stored link's currency wins over the tenant's: a link agreed in USD still shows “Cost Price
  // (USD)” when the tenant works in AED.
  const { form, set, text } = useFields(linkFormOf(stored, useTenant().currency));
  // Comes from the joined product of the stored link. When the join brought none, the field falls
  // back to “Unknown Product”.
  const [product, setProduct] = useState(stored?.product);
  const [picking, setPicking] = useState(false);
  // Computed even while the form is incomplete, when an empty cost counts as 0; the problem passed
  // to RelationSheet keeps such terms from being saved. The stored link goes along for the sake of
  // its lead time.
  const terms = termsOf(form, stored);
  // Spread before a field's own props, so that the discount can replace the numeric keyboard with
  // a decimal one. The const assertion keeps 'numeric' a literal type, which inputMode demands.
  const half = { inputMode: 'numeric', containerStyle: cardStyles.fill } as const;
  return (
    <RelationSheet
      title={stored ? 'Edit Product Link' : 'Link Product'}
      problem={linkProblem(form)}
      entry={entry}
      what={`the link to “${product?.name}”`}
      input={terms}
      create={(id) => linkProductToSupplier({ ...terms, supplier_id: supplierId }, id)}
      stored={stored}
      update={updateSupplierProduct}
      failure="Failed to save product link"
      onClose={close}
    >
      <PickerField
        label="Product"
        required
        value={product ? `${product.name} (${product.sku ?? ''})` : undefined}
        placeholder={stored ? 'Unknown Product' : 'Select a product...'}
        onPress={stored ? undefined : () => setPicking(true)}
      />
      <TextField
        label={`Cost Price (${form.currency})`}
        required
        placeholder="0.00"
        inputMode="decimal"
        {...text('cost_price')}
      />
      <View style={cardStyles.pair}>
        <TextField label="MOQ" placeholder="1" {...half} {...text('moq')} />
        <TextField label="Lead Time (days)" placeholder="7" {...half} {...text('lead_time_days')} />
      </View>
      <View style={cardStyles.pair}>
        <TextField
          label="Discount %"
          placeholder="0"
          {...half}
          inputMode="decimal"
          {...text('discount_percentage')}
        />
        <TextField label="Warranty (months)" placeholder="—" {...half} {...text('warranty_months')} />
      </View>
      <TextField
        label="Vendor SKU"
        placeholder="Supplier's product code"
        autoCapitalize="characters"
        {...text('vendor_sku')}
      />
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel={MARK}
        aria-checked={form.is_preferred}
        hitSlop={10}
        onPress={() => set({ is_preferred: !form.is_preferred })}
        style={cardStyles.row}
      >
        <Ionicons
          name={form.is_preferred ? 'star' : 'star-outline'}
          size={24}
          color={form.is_preferred ? AMBER : theme.colors.text.muted}
        />
        <Text style={cardStyles.detail}>{MARK}</Text>
      </Pressable>
      <ProductPicker
        visible={picking}
        linked={linked}
        onClose={() => setPicking(false)}
        onPick={(picked) => {
          // Kept for its name and SKU, which the form doesn't hold but the field and the words
          // about the new record show.
          setProduct(picked);
          // This is the part that counts for saving: linkProblem refuses a form whose product_id
          // is empty.
          set({ product_id: picked.id });
        }}
      />
    </RelationSheet>
  );
}
