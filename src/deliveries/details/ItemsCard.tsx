/*
 * Lists the lines of a delivery note and lets each be marked as handed over in full, in part or
 * not at all. It keeps no quantities of its own: a press goes out through `onMark`, and the new
 * numbers come back in `items`. All lines share one prompt for a part quantity, which opens for
 * the line held in `asked`.
 */
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { PromptModal } from '@/ui/asking/PromptModal';
import { Remark } from '@/ui/cards/DetailCard';
import { LookBadge } from '@/ui/cards/LookBadge';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { readTypedNumber } from '@/ui/fields/typedNumber';
import { Button } from '@/ui/kit';
import { DELIVERY_LOOKS, deliveryLook } from '../deliveryLook';
import type { DeliveryDetailItem } from '../notes/noteLines';
import { layout, texts } from '../styles';
import { Collapsible } from './DetailCards';
import { isItemDone, isItemPartial } from './deliveryDetail';

interface ItemsCardProps {
  items: DeliveryDetailItem[];
  /** Without it the quantities are final. */
  onMark?: (item: DeliveryDetailItem, quantity: number) => void;
}

/**
 * The buttons follow the delivered quantity. Of 5 ordered, a line at 0 offers "Partial" and
 * "Full", one at 2 offers "Undo" as well, and one at 5 offers only "Undo".
 */
export function ItemsCard({ items, onMark }: ItemsCardProps) {
  // The line as it was when "Partial" was pressed; undefined keeps the prompt closed. Its limit
  // and default value don't follow a read that comes in meanwhile.
  const [asked, setAsked] = useState<DeliveryDetailItem>();
  // Counts lines, not pieces. Lines at 0 of 2, 1 of 2 and 2 of 2 give "1 done" and "1 partial", as
  // no line can be both.
  const done = items.filter(isItemDone).length;
  const partial = items.filter(isItemPartial).length;

  function takeQuantity(text: string) {
    // Text without a readable number becomes 0, which the check below refuses.
    const quantity = readTypedNumber(text) ?? 0;
    // Takes whole pieces from 1 up to the ordered quantity: of 5, both 1 and 5 pass, while 0, 2.5
    // and 6 bring the alert. `asked` stays set then, so the prompt remains for another try. Going
    // back to 0 is left to "Undo".
    if (!asked || !Number.isInteger(quantity) || quantity < 1 || quantity > asked.quantity)
      return showAlert('Invalid', 'Please enter a valid quantity');
    setAsked(undefined);
    // `asked` still holds the line here, since clearing it above only shows in the next render.
    onMark?.(asked, quantity);
  }

  return (
    <Collapsible
      title={`Items (${items.length})`}
      badges={
        <>
          {done > 0 && <LookBadge look={DELIVERY_LOOKS.delivered} label={`${done} done`} />}
          {partial > 0 && <LookBadge look={DELIVERY_LOOKS.partial} label={`${partial} partial`} />}
        </>
      }
    >
      {!items.length && <Remark>No items found</Remark>}
      {items.map((item) => (
        <View key={item.id} style={[layout.stack, layout.ruled]}>
          <ItemFacts item={item} />
          {onMark && (
            <View style={[layout.row, styles.actions]}>
              {item.delivered_qty > 0 && (
                <Button title="Undo" variant="ghost" size="sm" onPress={() => onMark(item, 0)} />
              )}
              {!isItemDone(item) && (
                <>
                  <Button title="Partial" variant="secondary" size="sm" onPress={() => setAsked(item)} />
                  <Button title="Full" size="sm" onPress={() => onMark(item, item.quantity)} />
                </>
              )}
            </View>
          )}
        </View>
      ))}
      <PromptModal
        visible={!!asked}
        title="Partial Delivery"
        message={`Enter quantity delivered (max: ${asked?.quantity})`}
        defaultValue={String(asked?.delivered_qty ?? '')}
        keyboardType="numeric"
        confirmLabel="Confirm"
        onCancel={() => setAsked(undefined)}
        onConfirm={takeQuantity}
      />
    </Collapsible>
  );
}

/**
 * The badge comes from the line's `delivery_status`, but the text and its colour come from the
 * quantities, which are separate fields.
 */
const ItemFacts = ({ item }: { item: DeliveryDetailItem }) => (
  <>
    <View style={layout.row}>
      <ProductPicture url={item.image_url} size={44} />
      <View style={layout.fill}>
        <Text style={texts.strong}>{item.product_name}</Text>
        <Text style={texts.small}>{`SKU: ${item.sku}`}</Text>
      </View>
      <LookBadge look={deliveryLook(item.delivery_status)} />
    </View>
    <View style={layout.apart}>
      <Text style={texts.body}>{`Ordered: ${item.quantity} ${item.unit}`}</Text>
      <Text
        style={[texts.strong, !isItemDone(item) && texts.due]}
      >{`Delivered: ${item.delivered_qty} / ${item.quantity} ${item.unit}`}</Text>
    </View>
  </>
);

const styles = StyleSheet.create({
  actions: { justifyContent: 'flex-end' },
});
