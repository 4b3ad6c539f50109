/*
 * Two bottom sheets that write reviews: one stores a request and then opens WhatsApp, the other
 * stores what a customer said. New rows go through the `form` that the parent keeps, while a reply
 * to an existing request goes through changeRecord, since it edits a row that is there already.
 * After a new row is saved the CRM is read again and the sheet closes. The choice of customer, the
 * stars and the text live in the sheet and are gone once it unmounts.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAuth } from '@/app/signin/useAuth';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import type { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import { common } from '../cards';
import { changeRecord, readCrmAgain, reasonOf } from '../changeRecord';
import type { Choice } from '../choices';
import { TextField } from '../form/fields';
import { CustomerPicker } from '../form/peopleFields';
import { SubmitButton } from '../form/SubmitButton';
import { askOnWhatsapp } from './askOnWhatsapp';
import { type ReviewEntry, ratingBand, recordReview, requestReview } from './reviews';
import { BAND_LOOKS, Stars } from './Stars';

interface SheetProps {
  /** Outlives the sheet, so that one which is opened again knows what may be recorded already. */
  form: ReturnType<typeof useNewRecord>;
  onClose: () => void;
}

export function RequestSheet({ form, onClose }: SheetProps) {
  const { companyId = '', tenant } = useAuth();
  const [customer, setCustomer] = useState<Choice | null>(null);
  // Does nothing until a customer is picked; the check also lets the callbacks below rely on
  // `customer`.
  const request = () =>
    customer &&
    form.record({
      what: `the request to ${customer.name}`,
      // The id comes from the form, so a repeated send with the same id stays one request instead
      // of adding a second.
      write: (id) => requestReview(companyId, customer.id, 'whatsapp', id),
      // Runs once the request is stored. The chat comes last and is not awaited: askOnWhatsapp
      // shows its own alerts, so a chat that fails to open neither holds the sheet open nor makes
      // the saved request look refused.
      saved() {
        readCrmAgain();
        onClose();
        void askOnWhatsapp(companyId, customer.id, tenant?.company_name);
      },
      refusal: (error) => ['Could not record request', reasonOf(error)],
    });
  return (
    <BottomSheet
      visible
      onClose={onClose}
      title="Request a review"
      message="Records the request and opens WhatsApp. It is not counted as a review until they answer."
    >
      <CustomerPicker companyId={companyId} value={customer} onChange={setCustomer} />
      <SubmitButton
        label="Request & open WhatsApp"
        busy={form.saving}
        disabled={!customer}
        onPress={request}
      />
    </BottomSheet>
  );
}

/** Takes the reply to a request, or without one a review that was given unasked. */
export function RecordSheet({ form, request, onClose }: SheetProps & { request?: ReviewEntry }) {
  const { companyId = '' } = useAuth();
  const [customer, setCustomer] = useState<Choice | null>(null);
  // Starts at five stars, so saving without touching them records a 5.
  const [rating, setRating] = useState(5);
  const [text, setText] = useState('');
  // Shared by both ways of saving, and rebuilt on each render with the current stars and text.
  const review = { companyId, rating, text };
  // Saves the reply to a request. The entry's own `review_given` goes along as the value the user
  // saw, which lets recordReview notice that somebody else answered first. The sheet closes on
  // success alone, so after a failure the stars and text are still there.
  const [answer, answering] = useSingleRun(async ({ id, customer_id, review_given }: ReviewEntry) => {
    const save = () => recordReview({ ...review, customerId: customer_id, interactionId: id, review_given });
    if (await changeRecord('Could not save review', save)) onClose();
  });
  // Saves a review that nobody asked for. There is no row to edit, so it passes a fresh `id` and
  // no `interactionId`, which makes recordReview insert.
  const add = ({ id: customerId, name }: Choice) =>
    form.record({
      what: `the review by ${name}`,
      write: (id) => recordReview({ ...review, id, customerId }),
      saved() {
        readCrmAgain();
        onClose();
      },
      refusal: (error) => ['Could not save review', reasonOf(error)],
    });
  // With a request the customer is known, so the picker is hidden and saving is open at once;
  // without one, saving waits for a customer. Either way of saving turns the button busy.
  return (
    <BottomSheet
      visible
      onClose={onClose}
      title="Record a review"
      message={
        request
          ? `What did ${request.customer_name || 'the customer'} say?`
          : 'Log a review a customer gave you.'
      }
    >
      <SheetBody>
        {!request && <CustomerPicker companyId={companyId} value={customer} onChange={setCustomer} />}
        <Stars value={rating} onChange={setRating} />
        <View style={common.centred}>
          <Text
            style={common.small}
          >{`${BAND_LOOKS[ratingBand(rating)].label} · 4–5★ positive, 3★ neutral, 1–2★ negative`}</Text>
        </View>
        <TextField multiline placeholder="What they said (optional)" value={text} onChangeText={setText} />
        <SubmitButton
          label="Save Review"
          busy={answering || form.saving}
          disabled={!request && !customer}
          onPress={() => (request ? answer(request) : customer && add(customer))}
        />
      </SheetBody>
    </BottomSheet>
  );
}
