/*
 * Draws a foldable card and, for the details screen, the cards about the customer and the cash.
 * The customer and cash cards need only a row of the list, so they can appear before the note's
 * lines are read. They change nothing on the note: presses start a call, ask the screen for its
 * map or open the collections.
 */
import Feather from '@expo/vector-icons/Feather';
import { type ReactNode, useState } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard, Figure } from '@/ui/cards/DetailCard';
import { Fact } from '@/ui/cards/Fact';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Button, Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import { formatShortDate } from '@/ui/time/dates';
import { keyAsPhrase } from '@/ui/words';
import type { DeliveryListItem } from '../list/listItem';
import { callCustomer } from '../notes/contact';
import { layout, TONES, texts } from '../styles';

/** A card that can be folded by tapping its heading. */
export function Collapsible({
  title,
  badges,
  children,
}: {
  title: string;
  /**
   * Drawn in the heading, so they stay in view when the card is folded, and a tap on them folds it
   * as well.
   */
  badges?: ReactNode;
  children: ReactNode;
}) {
  // Folding unmounts the children and drops their state. What has to outlast it belongs in the
  // component that draws the card, as `asked` does in `ItemsCard`.
  const [isOpen, setOpen] = useState(true);
  return (
    <Card elevated style={layout.stack}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={title}
        aria-expanded={isOpen}
        hitSlop={10}
        onPress={() => setOpen(!isOpen)}
        style={layout.row}
      >
        <Text style={[texts.title, layout.fill]}>{title}</Text>
        {badges}
        <Feather name={isOpen ? 'chevron-up' : 'chevron-down'} size={20} color={TONES.plain.color} />
      </Pressable>
      {isOpen && children}
    </Card>
  );
}

/**
 * Phone and address use a ternary with `null` because `&&` would hand an empty string on as a
 * child, and React Native allows text only inside `Text`. The map itself belongs to the screen, so
 * this card only asks for it.
 */
export const CustomerCard = ({ note, onOpenMap }: { note: DeliveryListItem; onOpenMap: () => void }) => (
  <Collapsible title="Customer & Location">
    <Text style={texts.heading}>{note.customer_name}</Text>
    {note.customer_phone ? (
      <Pressable accessibilityRole="link" hitSlop={8} onPress={() => callCustomer(note.customer_phone)}>
        <IconFact icon="feather:phone">{note.customer_phone}</IconFact>
      </Pressable>
    ) : null}
    {note.customer_address ? (
      <Pressable accessibilityRole="button" onPress={onOpenMap} style={[layout.box, layout.between]}>
        <IconFact icon="feather:map-pin">{note.customer_address}</IconFact>
        <Text style={[texts.strong, texts.link]}>Navigate</Text>
      </Pressable>
    ) : null}
    <Fact label="Order" value={note.order_number} />
    <Fact label="Scheduled" value={note.scheduled_date && formatShortDate(note.scheduled_date)} />
    <Fact label="Driver" value={note.driver_name} />
  </Collapsible>
);

/**
 * The badge and the box go by `cod_collected`, not by an amount. The large figure stays the amount
 * due, also after collection. For the collected amount `??` skips only a missing value: with 500
 * due, a recorded 0 shows as 0, while a missing one shows as 500.
 */
export function CashCard({ note }: { note: DeliveryListItem }) {
  const navigation = useAppNavigation();
  return (
    <DetailCard
      title="Cash on Delivery"
      action={
        <LookBadge
          look={
            note.cod_collected
              ? { ...TONES.good, icon: 'check', label: 'Collected' }
              : { ...TONES.due, icon: 'clock', label: 'Pending' }
          }
        />
      }
    >
      <Text style={texts.figure}>{formatCurrency(note.cod_amount)}</Text>
      {note.cod_collected && (
        <View style={layout.box}>
          <Figure label="Collected Amount" amount={note.cod_collected_amount ?? note.cod_amount ?? 0} />
          <Fact label="Payment Method" value={keyAsPhrase(note.cod_payment_method)} />
          <Fact
            label="Collected At"
            value={note.cod_collected_at && formatPattern(note.cod_collected_at, 'MMM d, yyyy · hh:mm a')}
          />
        </View>
      )}
      {note.invoice_number ? (
        <IconFact icon="feather:file-text">{`Invoice: ${note.invoice_number}`}</IconFact>
      ) : null}
      <Button
        title="View All COD Collections"
        variant="ghost"
        size="sm"
        onPress={() => navigation.navigate('DriverCollections')}
      />
    </DetailCard>
  );
}
