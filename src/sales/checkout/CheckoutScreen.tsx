/*
 * Lays out the checkout form in a scrolling column, with the total and the create button in a bar
 * below it. `useCheckout` is called once here and its result is passed on to the cards, so they
 * show and change the same quote. The cards keep no state of their own: a choice goes back through
 * the setters in that result and returns with the next render.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Segments } from '@/ui/fields/Segments';
import { TextField } from '@/ui/fields/TextField';
import { Button, Currency } from '@/ui/kit';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { dayMonthYear, dayOf } from '@/ui/time/dates';
import { DeliveryCard } from './DeliveryCard';
import { OrderSummaryCard } from './OrderSummaryCard';
import { type Checkout, useCheckout } from './useCheckout';

/** Turns the cart into a draft quote. */
export function CheckoutScreen() {
  const leave = useLeaveScreen();
  const checkout = useCheckout();
  const { items, sale } = checkout;
  // Counts lines and not pieces: one product with quantity 5 is "1 items".
  const subtitle = `${sale.customerName || 'No customer selected'} • ${items.length} items`;
  // The customer's id is the key of `DeliveryCard`, so another customer gets a newly created card.
  // Its address field takes its text only on creation and would otherwise go on showing the
  // earlier customer's address. `keyboardShouldPersistTaps` lets a button in the form react to the
  // first tap while the keyboard is open.
  return (
    <FloatingScreen title="Create Quote" subtitle={subtitle} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[
              styles.content,
              { ...contentInset, paddingTop: contentInset.paddingTop + 16 },
            ]}
          >
            <OrderSummaryCard {...checkout} />
            <CustomerCard {...checkout} />
            <DeliveryCard key={sale.customerId} details={checkout.delivery} />
            <ValidityCard {...checkout} />
            <DetailCard title="Quote Notes">
              <TextField
                multiline
                accessibilityLabel="Quote notes"
                placeholder="Add terms, conditions, or special notes..."
                value={checkout.notes}
                onChangeText={checkout.setNotes}
              />
            </DetailCard>
          </ScrollView>
          <BottomActionBar>
            <View style={styles.row}>
              <Text style={styles.label}>Quote Total</Text>
              <Currency amount={checkout.grandTotal} size="lg" />
            </View>
            <Button
              title={checkout.creating ? 'Creating Quote...' : 'Create Quote'}
              size="lg"
              fullWidth
              loading={checkout.creating}
              onPress={checkout.createQuote}
              style={styles.create}
            />
          </BottomActionBar>
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The name decides which button is shown, not the customer's id. Both buttons call the same
 * `changeCustomer`.
 */
function CustomerCard({ sale, changeCustomer }: Checkout) {
  return (
    <DetailCard title="Customer">
      {sale.customerName ? (
        <View style={styles.row}>
          <Text style={styles.customer}>{sale.customerName}</Text>
          <Button title="Change" variant="secondary" size="sm" onPress={changeCustomer} />
        </View>
      ) : (
        <Button title="Select Customer" variant="secondary" fullWidth onPress={changeCustomer} />
      )}
    </DetailCard>
  );
}

/**
 * Builds the segments from the plain numbers, so 7 becomes the label "7 Days" with the value 7. A
 * further period needs only its number here.
 */
const VALIDITIES = [3, 7, 14, 30].map((days) => ({ label: `${days} Days`, value: days }));

function ValidityCard({ validity }: Checkout) {
  // When `dayOf` yields no day for `validity.until`, today's date is shown, so the line below
  // always has a date to format.
  const until = dayOf(validity.until) ?? new Date();
  return (
    <DetailCard title="Quote Validity">
      <Segments options={VALIDITIES} selected={validity.days} onSelect={validity.setDays} />
      <Text style={styles.label}>{`Quote valid until: ${dayMonthYear(until)}`}</Text>
    </DetailCard>
  );
}

/**
 * `content` sets the same padding on all sides. The inset that the screen adds after it wins for
 * the sides it names, and its top gets 16 more.
 */
const styles = StyleSheet.create({
  content: { gap: theme.spacing.sm, padding: theme.spacing.md },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: theme.spacing.sm },
  label: { fontSize: theme.fontSize.sm, color: theme.colors.text.secondary },
  customer: {
    flex: 1,
    fontSize: theme.fontSize.base,
    fontWeight: theme.fontWeight.medium,
    color: theme.colors.text.primary,
  },
  create: { marginTop: theme.spacing.xs },
});
