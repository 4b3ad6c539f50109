/*
 * Gathers the proof for one stop in a full sheet, with the entries held by useProofForm. The sheet
 * itself keeps the handle of the signature pad and whether a stroke is being drawn. The complete
 * button stays disabled until the required entries are there, then calls form.submit, whose answer
 * goes to the caller. Closing takes a separate path that may ask before the entries are dropped.
 */
import Feather from '@expo/vector-icons/Feather';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { FullSheet } from '@/ui/asking/FullSheet';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { Stepper } from '@/ui/fields/Stepper';
import { Toggle } from '@/ui/fields/Toggle';
import { Button, Card } from '@/ui/kit';
import { counted, dotted } from '@/ui/words';
import type { PodAnswer } from '../proof/podQueue';
import type { RouteStop } from '../route/routeStops';
import { layout, TONES, texts } from '../styles';
import { PhotoProof } from './PhotoProof';
import { CashFields, CompleteButton, DueCash, ReceivedBy } from './ProofFields';
import { SignaturePad, type SignaturePadHandle } from './SignaturePad';
import { type ProofForm, useProofForm } from './useProofForm';

interface SheetProps {
  stop: RouteStop;
  onClose: () => void;
  /**
   * Called by the form hook with its answer. The sheet neither shows a message nor calls onClose
   * at that point, so what follows a completed stop is up to the caller.
   */
  onComplete: (answer: PodAnswer) => void;
}

/** The proof of delivery of one stop. It is drawn anew for every opening, so nothing carries over. */
export function DeliverySheet({ stop, onClose, onComplete }: SheetProps) {
  const form = useProofForm(stop, { isSheet: true, onSent: onComplete });
  const { receiver, signature, photos } = form;
  // The drawing lives in the pad, out of reach of the form's state, so clearing it needs this
  // handle.
  const pad = useRef<SignaturePadHandle>(null);
  const [signing, setSigning] = useState(false);
  // Due cash must be confirmed as collected or entered as 0. With a receiver and cash due but not
  // collected, an amount of 50 keeps the button disabled and 0 enables it. The comparison is
  // strict, so a value other than the number 0, such as null, does not pass for "pays later".
  // Signature and photos are not required.
  const isComplete = !!receiver.trim() && (!form.isCashDue || form.collected || form.cash.amount === 0);

  // Both steps are needed: the pad holds the strokes and the form holds the captured signature.
  // Clearing one alone would leave an empty pad with a signature still to be sent, or the reverse.
  function clearSignature() {
    pad.current?.clear();
    form.setSignature(null);
  }

  // With no receiver, signature or photo the sheet closes at once. Otherwise onClose is left to
  // the "Discard" button, and "Keep editing" changes nothing.
  function close() {
    if (!receiver.trim() && !signature && !photos.length) return onClose();
    showAlert('Discard delivery info?', 'You have unsaved information for this stop.', [
      { text: 'Keep editing', style: 'cancel' },
      { text: 'Discard', style: 'destructive', onPress: onClose },
    ]);
  }

  return (
    <FullSheet
      title={stop.customer_name}
      message={stop.delivery_number}
      busy={form.submitting}
      onClose={close}
    >
      <ScrollView
        scrollEnabled={!signing}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={layout.cards}
      >
        <Items form={form} />
        {form.hasCash && <CashOnDelivery form={form} />}
        <ReceivedBy name={receiver} onChange={form.setReceiver} />
        <DetailCard
          title="Signature"
          action={
            signature ? (
              <Feather accessibilityLabel="Signed" name="check-circle" size={20} color={TONES.good.color} />
            ) : (
              <Text style={texts.small}>Draw below</Text>
            )
          }
        >
          <SignaturePad
            ref={pad}
            autoCapture
            onCapture={form.setSignature}
            onStrokeStart={() => setSigning(true)}
            onStrokeEnd={() => setSigning(false)}
          />
          <Button title="Clear" variant="ghost" size="sm" onPress={clearSignature} style={styles.clear} />
        </DetailCard>
        <PhotoProof photos={photos} tag="Optional" addLabel="Add" onChange={form.setPhotos} />
      </ScrollView>
      <CompleteButton form={form} title="Complete delivery" disabled={!isComplete} onPress={form.submit} />
    </FullSheet>
  );
}

/**
 * Here the quantities can be stepped at once, without a box to tick first. A sku of "N/A" is a
 * filler, so false is passed to dotted in its place and the line reads just "3 pcs ordered", for
 * example.
 */
const Items = ({ form: { items, quantityOf, step } }: { form: ProofForm }) => (
  <DetailCard title="Items" action={<Text style={texts.small}>{counted(items.length, 'item')}</Text>}>
    {!items.length && <Remark>No items on this delivery</Remark>}
    {items.map((item) => (
      <View key={item.id} style={layout.row}>
        <View style={layout.fill}>
          <Text style={texts.strong}>{item.product_name}</Text>
          <Text style={texts.small}>
            {dotted(`${item.quantity} ${item.unit} ordered`, item.sku !== 'N/A' && item.sku)}
          </Text>
        </View>
        <Stepper name={item.product_name} value={quantityOf(item)} onStep={(by) => step(item, by)} />
      </View>
    ))}
  </DetailCard>
);

/**
 * Unlike a choice that reveals the fields, amount and method are open from the start, because the
 * amount matters even when nothing is collected: the hint about entering 0 describes the case that
 * isComplete lets through without the toggle.
 */
const CashOnDelivery = ({ form }: { form: ProofForm }) => (
  <Card style={styles.cash}>
    <Text accessibilityRole="header" style={texts.title}>
      Cash on Delivery
    </Text>
    <DueCash form={form}>
      <CashFields cash={form.cash} methodTitle="Payment method" onChange={form.setCash} />
      <View style={layout.row}>
        <View style={layout.fill}>
          <Text style={texts.strong}>Payment collected</Text>
          <Text style={texts.small}>
            {form.collected ? 'Confirmed collected from customer' : 'Turn on once cash/payment is in hand'}
          </Text>
        </View>
        <Toggle
          accessibilityLabel="Payment collected"
          value={form.collected}
          onValueChange={form.setCollected}
        />
      </View>
      {!form.collected && <Text style={texts.small}>Customer pays later? Enter 0 as the amount.</Text>}
    </DueCash>
  </Card>
);

const styles = StyleSheet.create({
  cash: { gap: 10, borderColor: '#FDE68A', backgroundColor: '#FFFBEB' },
  clear: { alignSelf: 'flex-end' },
});
