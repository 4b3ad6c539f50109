/*
 * Shows the form for how the goods reach the customer and hides its address part for a pickup. The
 * parts receive the same `Delivery` object and hold no state themselves. An edit calls `change`
 * with a function that makes the new details from the earlier ones, and the result comes back as
 * `delivery`. Ticking a customer box or picking an address goes through the helpers of
 * `checkoutDelivery`, since more than one field may depend on it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { AddressAutocomplete } from '@/customers/address/AddressAutocomplete';
import { DateField } from '@/platform/dateField/DateField';
import { DetailCard } from '@/ui/cards/DetailCard';
import { CheckBox } from '@/ui/fields/CheckBox';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { theme } from '@/ui/theme';
import {
  addressOf,
  type CheckoutDelivery,
  withCustomerAddress,
  withCustomerPhone,
  withPickedAddress,
  withTypedAddress,
} from './checkoutDelivery';
import type { Delivery } from './useDelivery';

/**
 * `as const` keeps the values as the literals 'pickup' and 'delivery' instead of widening them to
 * string, so a misspelt comparison with them can be caught by the compiler.
 */
const WAYS = [
  { label: 'Pickup', value: 'pickup' },
  { label: 'Delivery', value: 'delivery' },
] as const;

/**
 * Kept outside the component so that the address search gets the same array on each render.
 */
const REGIONS = ['ae', 'in'];

/** Pickup or delivery, with the address, the date and the contact number. */
export function DeliveryCard({ details }: { details: Delivery }) {
  // Switching the way changes `type` alone. An address entered before choosing Pickup is still in
  // the details and shows again on return to Delivery.
  const { delivery, change } = details;
  return (
    <DetailCard title="Delivery Options">
      <Segments
        options={WAYS}
        selected={delivery.type}
        onSelect={(type) => change((before) => ({ ...before, type }))}
      />
      {delivery.type === 'delivery' && (
        <>
          <Address {...details} />
          <Place {...details} />
          <Contact {...details} />
        </>
      )}
    </DetailCard>
  );
}

/** The customer's own address, or one from the look-up. */
function Address({ delivery, customer, reading, change }: Delivery) {
  const known = addressOf(customer);
  // A ticked box isn't enough. For a customer without an `address` the search field stays, so that
  // there is still a way to enter one.
  const useKnown = delivery.useCustomerAddress && !!customer?.address;
  // While the customer is being read, neither the box nor the search field exists. The field takes
  // its text only when it is created, so creating it now could leave it without the address that
  // is still on its way.
  if (reading) return <Text style={[styles.hint, styles.reading]}>Loading customer address…</Text>;
  return (
    <>
      {customer && known !== '' && (
        <View>
          <CheckBox
            label="Use customer address"
            checked={delivery.useCustomerAddress}
            onChange={(use) => change((before) => withCustomerAddress(before, customer, use))}
          />
          {!useKnown && (
            <Text numberOfLines={2} style={styles.hint}>
              {known}
            </Text>
          )}
        </View>
      )}
      {useKnown ? (
        <Text style={styles.address}>{`${known}${customer?.floor ? `, Floor: ${customer.floor}` : ''}`}</Text>
      ) : (
        <AddressAutocomplete
          // The key makes a new field when the box is ticked or cleared, since the field takes its text only when it is created.
          key={String(delivery.useCustomerAddress)}
          label="Delivery Address"
          placeholder="Search delivery address..."
          initialValue={delivery.address}
          countryRestrict={REGIONS}
          onType={(text) => change((before) => withTypedAddress(before, text))}
          onSelect={(pick) => {
            const { postalCode, city, area, latitude, longitude } = pick;
            console.log('[Checkout] Address selected:', { postalCode, city, area, latitude, longitude });
            change((before) => withPickedAddress(before, pick));
          }}
        />
      )}
    </>
  );
}

/**
 * The keys whose values are strings. A key with a string value maps to its own name, others to
 * `never`, which drops out when the union is taken: `floor` stays, while the boolean
 * `useCustomerAddress` goes. This keeps `field` from binding a text field to a checkbox value.
 */
type TextKey = {
  [Key in keyof CheckoutDelivery]: CheckoutDelivery[Key] extends string ? Key : never;
}[keyof CheckoutDelivery];

function Place({ delivery, change }: Delivery) {
  // Makes the props that bind a text field to one key of the details. `field('city', 'City')`
  // shows `delivery.city`, and typing replaces `city` while the other keys are copied over.
  const field = (key: TextKey, label: string) => ({
    label,
    value: delivery[key],
    onChangeText: (text: string) => change((before) => ({ ...before, [key]: text })),
  });
  const half = (key: TextKey, label: string) => ({ ...field(key, label), containerStyle: styles.half });
  // An empty `expectedDate` is passed to the date field as null, meaning no date, and `min` rules
  // out days before the device's today. For the PIN, `inputMode` only chooses the keyboard;
  // `maxLength` is what stops the text at 6 characters.
  return (
    <>
      <View style={styles.pair}>
        <TextField {...half('floor', 'Floor (optional)')} />
        <DateField
          label="Expected Date"
          value={delivery.expectedDate || null}
          text={delivery.expectedDate}
          min={deviceToday()}
          onChange={(expectedDate) => change((before) => ({ ...before, expectedDate }))}
          containerStyle={styles.half}
        />
      </View>
      <View style={styles.pair}>
        <TextField {...half('buildingName', 'Building / Apt Name')} />
        <TextField {...half('flatNo', 'Flat / Villa No')} />
      </View>
      <TextField {...field('landmark', 'Landmark (optional)')} />
      <TextField {...field('area', 'Area / Locality')} />
      <View style={styles.pair}>
        <TextField {...half('city', 'City')} />
        <TextField {...half('pincode', 'PIN')} inputMode="numeric" maxLength={6} />
      </View>
      <TextField
        {...field('notes', 'Delivery instructions / notes (optional)')}
        multiline
        numberOfLines={2}
        style={styles.notes}
      />
    </>
  );
}

/**
 * With a phone on record and the box ticked, only the box shows; unticked, the number field joins
 * it. Without a phone there is no box, and the field shows even if `useCustomerMobile` is still
 * true, so a number can be entered in either case.
 */
function Contact({ delivery, customer, change }: Delivery) {
  const phone = customer?.phone;
  return (
    <>
      <Text style={styles.label}>Delivery Contact Number</Text>
      {customer && phone && (
        <CheckBox
          label={`Use customer phone: ${phone}`}
          checked={delivery.useCustomerMobile}
          onChange={(use) => change((before) => withCustomerPhone(before, customer, use))}
        />
      )}
      {(!phone || !delivery.useCustomerMobile) && (
        <TextField
          label="Mobile number for delivery assistance"
          inputMode="tel"
          value={delivery.deliveryMobile}
          onChangeText={(deliveryMobile) => change((before) => ({ ...before, deliveryMobile }))}
        />
      )}
    </>
  );
}

/**
 * Two halves share a row once it holds 2 × 140 = 280 plus the gap. In a narrower one the second
 * wraps, and `flexGrow` lets both fill the width.
 */
const styles = StyleSheet.create({
  // On a narrow phone the two stand below one another: half its width cuts a date.
  pair: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: theme.spacing.xs },
  half: { flexGrow: 1, flexBasis: 140, minWidth: 0 },
  notes: { minHeight: 56 },
  label: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.secondary,
  },
  hint: { fontSize: theme.fontSize.sm, lineHeight: 18, color: theme.colors.text.secondary },
  /** As high as an address, so that the fields below stay where they are. */
  reading: { minHeight: 112 },
  address: {
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    fontSize: theme.fontSize.sm,
    lineHeight: 20,
    color: theme.colors.text.primary,
    backgroundColor: theme.colors.neutral.surface,
  },
});
