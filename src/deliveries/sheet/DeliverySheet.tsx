/*
 * Draws the form in which a driver records what was handed over at a stop: quantities, cash,
 * receiver, signature and photos. Nearly all state lives in `useDeliverySheet`, and the cards get
 * its result and report changes through its setters. Kept here are just the handle of the
 * signature pad and whether a stroke is being drawn, since they concern the drawing and not the
 * delivery. The button at the bottom opens up once the hook calls the entries complete, and its
 * press starts the sending.
 */
import Feather from '@expo/vector-icons/Feather';
import { useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { FullSheet } from '@/ui/asking/FullSheet';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { Stepper } from '@/ui/fields/Stepper';
import { Toggle } from '@/ui/fields/Toggle';
import { Button, Card } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { counted } from '@/ui/words';
import { PhotoProof } from '../evidence/PhotoProof';
import { CashFields, ReceivedBy } from '../evidence/ProofFields';
import { SignaturePad, type SignaturePadHandle } from '../evidence/SignaturePad';
import { layout, TONES } from '../parts/layout';
import { texts } from '../parts/texts';
import { type SheetProps, useDeliverySheet } from './useDeliverySheet';

/**
 * Taken from the hook's return value, so a field added or renamed there reaches the cards below
 * without a second declaration.
 */
type Sheet = ReturnType<typeof useDeliverySheet>;

/** The proof of delivery of one stop. It is drawn anew for every opening, so nothing carries over. */
export function DeliverySheet(props: SheetProps) {
  const { stop } = props;
  const sheet = useDeliverySheet(props);
  // The strokes belong to the pad, and this handle is the way to wipe them from outside.
  const pad = useRef<SignaturePadHandle>(null);
  // True between the start and end of a stroke. The scroll view is locked meanwhile; otherwise
  // drawing downwards could scroll the page instead.
  const [signing, setSigning] = useState(false);

  // Pad and sheet each hold the signature, so both must be emptied. Clearing the pad alone would
  // still send the captured image, and resetting the sheet alone would leave strokes under a card
  // that says "Draw below".
  function clearSignature() {
    pad.current?.clear();
    sheet.setSignature(null);
  }

  // While `submitting` is true, both the sheet and the button show it. The cash card appears just
  // for stops that require cash, the same condition under which the hook demands the toggle. A
  // signature and photos are not needed to complete.
  return (
    <FullSheet
      title={stop.customer_name}
      message={stop.delivery_number}
      busy={sheet.submitting}
      onClose={sheet.close}
    >
      <ScrollView
        scrollEnabled={!signing}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={layout.cards}
      >
        <Items sheet={sheet} />
        {stop.cod_required && <CashOnDelivery sheet={sheet} />}
        <ReceivedBy name={sheet.receiver} onChange={sheet.setReceiver} />
        <DetailCard
          title="Signature"
          action={
            sheet.signature ? (
              <Feather accessibilityLabel="Signed" name="check-circle" size={20} color={TONES.good.color} />
            ) : (
              <Text style={texts.small}>Draw below</Text>
            )
          }
        >
          <SignaturePad
            ref={pad}
            autoCapture
            onCapture={sheet.setSignature}
            onStrokeStart={() => setSigning(true)}
            onStrokeEnd={() => setSigning(false)}
          />
          <Button title="Clear" variant="ghost" size="sm" onPress={clearSignature} style={styles.clear} />
        </DetailCard>
        <PhotoProof photos={sheet.photos} tag="Optional" addLabel="Add" onChange={sheet.setPhotos} />
      </ScrollView>
      <BottomActionBar>
        <Button
          title="Complete delivery"
          size="lg"
          disabled={!sheet.isComplete}
          loading={sheet.submitting}
          onPress={sheet.submit}
        />
      </BottomActionBar>
    </FullSheet>
  );
}

/**
 * Loading, failure and an empty delivery each have their own display, and the count appears once
 * data is there. The rows show `deliverQty`, which starts at the ordered quantity, so a full
 * delivery needs no presses. A press on the stepper hands over the whole item, because `step`
 * needs its current and its ordered quantity.
 */
const Items = ({ sheet: { lines, items, step } }: { sheet: Sheet }) => (
  <DetailCard
    title="Items"
    action={lines.data && <Text style={texts.small}>{counted(items.length, 'item')}</Text>}
  >
    {lines.status === 'loading' && <ActivityIndicator />}
    {lines.status === 'failed' && (
      <View style={layout.row}>
        <Text style={[texts.body, texts.bad, layout.fill]}>
          {messageOf(lines.error, 'Failed to load delivery items')}
        </Text>
        <Button title="Retry" variant="ghost" size="sm" onPress={lines.retry} />
      </View>
    )}
    {lines.data?.length === 0 && <Remark>No items on this delivery</Remark>}
    {items.map((item) => (
      <View key={item.id} style={layout.row}>
        <View style={layout.fill}>
          <Text style={texts.strong}>{item.name}</Text>
          <Text
            style={texts.small}
          >{`${item.orderedQty} ${item.unit} ordered${item.sku && ` · ${item.sku}`}`}</Text>
        </View>
        <Stepper name={item.name} value={item.deliverQty} onStep={(by) => step(item, by)} />
      </View>
    ))}
  </DetailCard>
);

/**
 * The amount and the confirmation are separate: filling in the fields does not turn on the toggle,
 * and the delivery cannot be completed while it is off. What is typed here stays text until
 * `submit` reads it as a number.
 */
const CashOnDelivery = ({ sheet }: { sheet: Sheet }) => (
  <Card style={styles.cash}>
    <Text accessibilityRole="header" style={texts.title}>
      Cash on Delivery
    </Text>
    <CashFields cash={sheet.cash} methodTitle="Payment method" onChange={sheet.setCash} />
    <View style={layout.row}>
      <View style={layout.fill}>
        <Text style={texts.strong}>Payment collected</Text>
        <Text style={texts.small}>
          {sheet.collected ? 'Confirmed collected from customer' : 'Turn on once cash/payment is in hand'}
        </Text>
      </View>
      <Toggle
        accessibilityLabel="Payment collected"
        value={sheet.collected}
        onValueChange={sheet.setCollected}
      />
    </View>
  </Card>
);

/**
 * The amber border and background set the cash card apart from the other cards.
 */
const styles = StyleSheet.create({
  cash: { gap: 10, borderColor: '#FDE68A', backgroundColor: '#FFFBEB' },
  clear: { alignSelf: 'flex-end' },
});
