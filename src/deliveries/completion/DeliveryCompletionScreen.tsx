/*
 * Takes the proof of delivery for a note handed over in the route parameters. The outer component
 * decides whether there is a delivery to work on; the form below it holds the entries through
 * useProofForm and lays them out as cards. The button leads through a check of the receiver to
 * form.submit, and the hook's answer comes back through onSent, which chooses the alert. The
 * payment and item cards receive the same form object and keep no state of their own.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { DetailCard } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { CheckBox } from '@/ui/fields/CheckBox';
import { PALE_GREEN } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { Stepper } from '@/ui/fields/Stepper';
import { TextField } from '@/ui/fields/TextField';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { counted } from '@/ui/words';
import type { DeliveryDetail } from '../details/deliveryDetail';
import type { PodAnswer } from '../proof/podQueue';
import { layout, TONES, texts } from '../styles';
import { PhotoProof } from './PhotoProof';
import { CashFields, CompleteButton, DueCash, ReceivedBy } from './ProofFields';
import { SignatureCard } from './SignatureCard';
import { type ProofForm, useProofForm } from './useProofForm';

/** Completes one note from its details. */
export function DeliveryCompletionScreen() {
  // Both the parameters and the delivery in them may be missing; the notice with its way back then
  // takes the form's place.
  const delivery = useRouteParams('DeliveryCompletion')?.delivery;
  const leave = useLeaveScreen();
  // The key ties the form's state to the note. With another delivery id React mounts a new form,
  // so a receiver, signature or photo of one note cannot end up on the next.
  if (delivery) return <Form key={delivery.id} delivery={delivery} onBack={leave} />;
  return (
    <NoticeScreen title="Complete Delivery" subtitle="Capture signature & payment" onBack={leave}>
      <Notice icon="cube-outline" title="Delivery data not found" actionLabel="Go Back" onAction={leave} />
    </NoticeScreen>
  );
}

/**
 * The items card has two possible places, chosen by startsPartial and not by the current state of
 * the box, so ticking or unticking does not by itself move the card under the user's finger. In
 * the upper place it appears even with no items, in the lower one it needs at least one.
 */
function Form({ delivery, onBack }: { delivery: DeliveryDetail; onBack: () => void }) {
  // handleSent can be passed before its definition because function declarations are hoisted.
  const form = useProofForm(delivery, { isSheet: false, onSent: handleSent });
  // True while a stroke is drawn on the signature. The ScrollView is locked for that time, as it
  // would otherwise compete for the same finger movement.
  const [signing, setSigning] = useState(false);

  // A queued answer means that the proof waits on the phone, so the text must not claim
  // completion. The screen is left from the OK button, which keeps the message readable until it
  // has been acknowledged.
  function handleSent({ queued }: PodAnswer) {
    const [title, message] = queued ? SAVED : COMPLETED;
    showAlert(title, message, [{ text: 'OK', onPress: onBack }]);
  }

  // Trimming makes a name of blanks count as missing. The check runs before submit, so nothing is
  // sent without a receiver and the entries stay as they are behind the alert.
  function handleCompleteDelivery() {
    if (form.receiver.trim()) void form.submit();
    else showAlert('Received By Required', 'Please enter who received the delivery');
  }

  return (
    <FloatingScreen title="Complete Delivery" subtitle={delivery.delivery_number} onBack={onBack}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            scrollEnabled={!signing}
            contentContainerStyle={contentInset}
            keyboardShouldPersistTaps="handled"
          >
            <View style={layout.cards}>
              <DetailCard title={delivery.delivery_number}>
                <Text style={texts.strong}>{delivery.customer_name}</Text>
                {delivery.customer_address ? (
                  <IconFact icon="feather:map-pin" lines={2}>
                    {delivery.customer_address}
                  </IconFact>
                ) : null}
                {delivery.customer_phone ? (
                  <IconFact icon="feather:phone">{delivery.customer_phone}</IconFact>
                ) : null}
                {form.items.length > 0 && (
                  <IconFact icon="feather:package">{counted(form.items.length, 'item')}</IconFact>
                )}
              </DetailCard>
              {/* Whoever has handed over everything after all has to see the box to untick. */}
              {form.startsPartial && <Items form={form} />}
              <ReceivedBy name={form.receiver} onChange={form.setReceiver} />
              <SignatureCard signature={form.signature} onChange={form.setSignature} onSigning={setSigning} />
              <PhotoProof
                photos={form.photos}
                tag="(Optional)"
                addLabel="Add Photo"
                onChange={form.setPhotos}
              />
              {form.hasCash && <Payment form={form} />}
              {form.items.length > 0 && !form.startsPartial && <Items form={form} />}
              <DetailCard title="Delivery Notes" action={<Text style={texts.small}>(Optional)</Text>}>
                <TextField
                  multiline
                  numberOfLines={3}
                  accessibilityLabel="Delivery Notes"
                  placeholder="Add any notes about the delivery..."
                  value={form.notes}
                  onChangeText={form.setNotes}
                />
              </DetailCard>
            </View>
          </ScrollView>
          <CompleteButton
            form={form}
            title="Complete Delivery"
            icon="feather:check"
            onPress={handleCompleteDelivery}
          />
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * Title and message in this order, as handleSent unpacks them by position; "as const" keeps the
 * pair a tuple for the type checker.
 */
const COMPLETED = ['Delivery Complete', 'Delivery has been marked as completed successfully'] as const;
const SAVED = [
  'Saved Offline',
  'The delivery is saved on this phone, with its proof and payment, and will sync automatically.',
] as const;

/**
 * The chips need a string value each, while the form holds a boolean; Payment translates both
 * ways, so a renamed value has to change there too.
 */
const COLLECTING = [
  { value: 'collect', label: 'Collect Payment', icon: 'feather:check-circle', ...PALE_GREEN },
  {
    value: 'leave',
    label: 'Not Collected',
    icon: 'feather:x-circle',
    color: TONES.bad.color,
    soft: TONES.bad.background,
  },
] as const;

/**
 * Amount and method are asked for only while "Collect Payment" is chosen. Switching to "Not
 * Collected" hides these fields and sets the flag alone; nothing here resets form.cash.
 */
const Payment = ({ form }: { form: ProofForm }) => (
  <DetailCard title="COD Payment" action={<Text style={[texts.small, texts.bad]}>Required</Text>}>
    <DueCash form={form}>
      <ChoiceChips
        paired
        options={COLLECTING}
        selected={form.collected ? 'collect' : 'leave'}
        onSelect={(choice) => form.setCollected(choice === 'collect')}
      />
      {form.collected && <CashFields cash={form.cash} methodTitle="Payment Method" onChange={form.setCash} />}
    </DueCash>
  </DetailCard>
);

/**
 * The steppers appear once the box is ticked. The unit carries the ordered quantity, so an item
 * ordered five times gets "/5" beside the number that quantityOf gives. Steps are passed on as a
 * difference, and the form works out the new quantity.
 */
const Items = ({ form }: { form: ProofForm }) => (
  <DetailCard title="Delivery Items">
    <CheckBox label="Partial Delivery" checked={form.partial} onChange={form.setPartial} />
    {form.partial &&
      form.items.map((item) => (
        <View key={item.id} style={layout.row}>
          <View style={layout.fill}>
            <Text style={texts.strong}>{item.product_name}</Text>
            <Text style={texts.small}>{item.sku}</Text>
          </View>
          <Stepper
            name={item.product_name}
            value={form.quantityOf(item)}
            unit={`/${item.quantity}`}
            onStep={(by) => form.step(item, by)}
          />
        </View>
      ))}
  </DetailCard>
);
