import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAuth } from '@/app/signin/useAuth';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { useSingleRun } from '@/ui/useSingleRun';
import { common } from '../cards';
import type { Choice } from '../choices';
import { crmWrite } from '../crmWrite';
import { TextField } from '../form/fields';
import { CustomerPicker } from '../form/peopleFields';
import { SubmitButton } from '../form/SubmitButton';
import { askOnWhatsapp } from './askOnWhatsapp';
import { type ReviewEntry, ratingBand, recordReview, requestReview } from './reviews';
import { BAND_LOOKS, Stars } from './Stars';

interface SheetProps {
  /** The id of the row that this opening writes. */
  id: string;
  onClose: () => void;
}

export function RequestSheet({ id, onClose }: SheetProps) {
  const { companyId = '', tenant } = useAuth();
  const [customer, setCustomer] = useState<Choice | null>(null);
  const [request, requesting] = useSingleRun(async () => {
    if (!customer) return;
    if (
      !(await crmWrite('Could not record request', () =>
        requestReview(companyId, customer.id, 'whatsapp', id),
      ))
    )
      return;
    onClose();
    await askOnWhatsapp(companyId, customer.id, tenant?.company_name);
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
        busy={requesting}
        disabled={!customer}
        onPress={request}
      />
    </BottomSheet>
  );
}

/** Takes the reply to a request, or without one a review that was given unasked. */
export function RecordSheet({ id, request, onClose }: SheetProps & { request?: ReviewEntry }) {
  const { companyId = '' } = useAuth();
  const [customer, setCustomer] = useState<Choice | null>(null);
  const [rating, setRating] = useState(5);
  const [text, setText] = useState('');
  const customerId = request?.customer_id ?? customer?.id;
  const [save, saving] = useSingleRun(async () => {
    if (!customerId) return;
    if (
      await crmWrite('Could not save review', () =>
        recordReview({ id, companyId, customerId, rating, text, interactionId: request?.id }),
      )
    )
      onClose();
  });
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
      {!request && <CustomerPicker companyId={companyId} value={customer} onChange={setCustomer} />}
      <Stars value={rating} onChange={setRating} />
      <View style={common.centred}>
        <Text
          style={common.small}
        >{`${BAND_LOOKS[ratingBand(rating)].label} · 4–5★ positive, 3★ neutral, 1–2★ negative`}</Text>
      </View>
      <TextField multiline placeholder="What they said (optional)" value={text} onChangeText={setText} />
      <SubmitButton label="Save Review" busy={saving} disabled={!customerId} onPress={save} />
    </BottomSheet>
  );
}
