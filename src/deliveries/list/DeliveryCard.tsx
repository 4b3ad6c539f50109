/*
 * Draws one delivery note of the list: a pressable body that opens the note, and below it a row
 * with the proofs and the buttons for calling and for the map. The buttons lie outside the
 * pressable body, so pressing them doesn't open the note as well. What is shown follows from the
 * note and the phone's date; the card keeps no state of its own.
 */
import { memo } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { deliveryLook } from '../deliveryLook';
import { mapLink } from '../maps/mapLink';
import { callCustomer, openMaps } from '../notes/contact';
import { layout, TONES, texts } from '../styles';
import { type DeliveryListItem, dateMark } from './listItem';

/**
 * The memo compares `note` and `onOpen` by identity, so it saves renderings only as long as the
 * list passes the same function each time.
 */
export const DeliveryCard = memo(
  ({ note, onOpen }: { note: DeliveryListItem; onOpen: (note: DeliveryListItem) => void }) => {
    // Either null or the very word that the badge shows, so changing the words in `dateMark` means
    // changing the comparisons here.
    const mark = dateMark(note, deviceToday());
    // Without an address its line is left out, but the map button stays, and `openMaps` gets the
    // words for that case.
    const address = note.customer_address;
    // The body leaves out what the note lacks. Packages are shown from two up, since `listItemOf`
    // puts 1 where no count is recorded, and a route sequence of 0 is treated like none. The
    // signature and photo badges appear on delivered notes only, in the muted tone where that
    // proof is missing.
    return (
      <Card style={[layout.listCard, mark === 'Overdue' && styles.overdue]}>
        <Pressable accessibilityRole="button" onPress={() => onOpen(note)} style={layout.stack}>
          <View style={layout.row}>
            <View style={[layout.wrap, layout.fill]}>
              <Text style={texts.title}>{note.delivery_number}</Text>
              {mark === 'Today' && <LookBadge look={{ ...TONES.info, label: mark }} />}
              {mark === 'Overdue' && <LookBadge look={{ ...TONES.bad, icon: 'alert-circle', label: mark }} />}
            </View>
            <LookBadge look={deliveryLook(note.status)} />
          </View>
          <Text style={texts.small}>{`Order: ${note.order_number}`}</Text>
          <Text style={texts.strong}>{note.customer_name}</Text>
          {address ? (
            <IconFact icon="feather:map-pin" lines={2}>
              {address}
            </IconFact>
          ) : null}
          <View style={layout.wrap}>
            {note.scheduled_date ? (
              <IconFact icon="feather:calendar">{formatShortDate(note.scheduled_date)}</IconFact>
            ) : null}
            <IconFact icon="feather:list">View details</IconFact>
            {note.package_count > 1 && (
              <IconFact icon="feather:package">{`${note.package_count} pkgs`}</IconFact>
            )}
            {note.route_sequence ? <Text style={texts.body}>{`#${note.route_sequence}`}</Text> : null}
          </View>
          {note.cod_required && <Cash note={note} />}
          {note.driver_name ? (
            <IconFact icon="feather:truck">{`${note.driver_name}${note.estimated_time ? ` · ETA: ${note.estimated_time}` : ''}`}</IconFact>
          ) : null}
        </Pressable>
        <View style={[layout.row, layout.ruled]}>
          <View style={[layout.row, layout.fill]}>
            {note.status === 'delivered' && (
              <>
                <LookBadge
                  look={{
                    ...(note.signature_captured ? TONES.good : MUTED),
                    icon: 'edit-3',
                    label: 'Signature',
                  }}
                />
                <LookBadge
                  look={{ ...(note.photo_proof ? TONES.good : MUTED), icon: 'camera', label: 'Photo' }}
                />
              </>
            )}
          </View>
          <IconButton
            label={`Call ${note.customer_name}`}
            icon="feather:phone"
            {...TONES.good}
            onPress={() => callCustomer(note.customer_phone)}
          />
          <IconButton
            label={`Map of ${note.delivery_number}`}
            icon="feather:map"
            {...TONES.info}
            onPress={() => openMaps(mapLink({ address }), 'No Address', 'Customer address not available')}
          />
        </View>
      </Card>
    );
  },
);

/**
 * Declared below the card that uses it, which works because the card reads it only when it
 * renders, after the module has run. The colour comes after the spread, so it replaces that of the
 * plain tone.
 */
const MUTED = { ...TONES.plain, color: '#94A3B8' };

/**
 * The card shows this only where cash is required. Once collected, the collected amount takes the
 * place of the one due: with 150 due and 120 collected, the badge shows 120. The payment method is
 * printed as it is stored, not through a label.
 */
const Cash = ({ note }: { note: DeliveryListItem }) => (
  <View style={layout.wrap}>
    <LookBadge
      look={{ ...(note.cod_collected ? TONES.good : TONES.due), icon: 'dollar-sign' }}
      label={
        note.cod_collected
          ? `COD Collected ${formatCurrency(note.cod_collected_amount)}`
          : `COD Required ${formatCurrency(note.cod_amount)}`
      }
    />
    {note.cod_collected && note.cod_payment_method ? (
      <Text style={texts.small}>{`via ${note.cod_payment_method}`}</Text>
    ) : null}
  </View>
);

/**
 * Stands after `layout.listCard` in the card's style array, where the later style wins; for other
 * notes the array holds `false`, which React Native skips.
 */
const styles = StyleSheet.create({ overdue: { borderLeftWidth: 4, borderLeftColor: TONES.bad.color } });
