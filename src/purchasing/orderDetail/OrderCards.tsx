/*
 * Lays out a purchase order for reading: supplier, dates and terms, items, sums with payment
 * status, and notes. All of it comes from the one order passed in, with fallback texts where a
 * value is missing. The cards keep no state and write nothing; the only actions are the links for
 * calling or mailing the supplier.
 */
import { StyleSheet, Text, View } from 'react-native';
import { mailLink, phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Remark } from '@/ui/cards/DetailCard';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Section } from '@/ui/cards/Panel';
import { Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { Facts } from '../facts';
import { OrderSums } from '../OrderSums';
import type { WholeOrder } from '../orders/orders';
import { paymentLook } from '../statusLooks';

/**
 * A date that formats to nothing is shown as "Not set"; || is used so that an empty text is caught
 * as well as null.
 */
export const dateText = (date: string | null) => formatPattern(date, 'dd MMM yyyy') || 'Not set';

/**
 * The fallbacks differ on purpose of their operators: ?? keeps payment terms of 0 as "0 days" and
 * puts 30 only for a missing value, while || also replaces an empty warehouse name. Optional texts
 * are tested with !!, because React Native fails on a bare empty string outside a Text. The item
 * rule is drawn from the second line on, and the received count appears only above zero, such as
 * "4/10 received".
 */
export const OrderCards = ({ order }: { order: WholeOrder }) => (
  <>
    <Supplier order={order} />
    <Section title="ORDER DETAILS">
      <Facts
        even
        of={[
          ['Order Date', dateText(order.order_date)],
          ['Expected Date', dateText(order.expected_date)],
        ]}
      />
      <Facts
        even
        of={[
          ['Payment Terms', `${order.payment_terms_days ?? 30} days`],
          ['Warehouse', order.warehouse?.name || 'Default'],
        ]}
      />
    </Section>
    <Section title={`ITEMS (${order.items.length})`}>
      {!order.items.length && <Remark>No items in this order</Remark>}
      {order.items.map((line, index) => (
        <View key={line.id} style={[cardStyles.row, index > 0 && cardStyles.ruled]}>
          <View style={cardStyles.texts}>
            <Text style={cardStyles.title}>{line.description}</Text>
            {!!line.sku && <Text style={cardStyles.detail}>{`SKU: ${line.sku}`}</Text>}
            <Text
              style={cardStyles.detail}
            >{`${line.quantity} ${line.unit} × ${formatCurrency(line.unit_price)}`}</Text>
          </View>
          <View style={styles.amounts}>
            <Currency size="sm" amount={line.line_total} />
            {line.received_quantity > 0 && (
              <Text
                style={[cardStyles.detail, styles.green]}
              >{`${line.received_quantity}/${line.quantity} received`}</Text>
            )}
          </View>
        </View>
      ))}
    </Section>
    <Section title="SUMMARY">
      <OrderSums totals={order} />
      <View style={cardStyles.row}>
        <Text style={[cardStyles.detail, cardStyles.fill]}>Payment Status</Text>
        <LookBadge look={paymentLook(order.payment_status)} />
      </View>
    </Section>
    {!!order.notes && (
      <Section title="NOTES">
        <Text style={cardStyles.text}>{order.notes}</Text>
      </Section>
    )}
  </>
);

/**
 * Stands apart from OrderCards because the supplier may be missing altogether. The card is shown
 * even then, so the screen keeps its layout.
 */
function Supplier({ order }: { order: WholeOrder }) {
  // Without a supplier all three fields are undefined: the title reads "No supplier", the avatar
  // falls back to "S", and no contact buttons appear.
  const { name, phone, email } = order.supplier ?? {};
  // Each button depends on its own contact value, so a link is never built from an empty number or
  // address. The mail is given the order's number as "PO …", so the supplier can tell which order
  // it concerns.
  return (
    <Section title="SUPPLIER">
      <View style={cardStyles.row}>
        <Avatar name={name || 'S'} letters={1} size={44} tone={SOFT_GREEN} />
        <View style={cardStyles.texts}>
          <Text style={cardStyles.title}>{name || 'No supplier'}</Text>
          {!!phone && <Text style={cardStyles.detail}>{phone}</Text>}
        </View>
        {!!phone && (
          <IconButton
            look="soft"
            label="Call supplier"
            icon="call"
            onPress={() => openLink('Call', phoneLink(phone))}
          />
        )}
        {!!email && (
          <IconButton
            look="soft"
            label="Email supplier"
            icon="mail"
            onPress={() => openLink('Email', mailLink(email, `PO ${order.po_number}`))}
          />
        )}
      </View>
    </Section>
  );
}

/**
 * Declared below the components that use it, which works because they read it only when they
 * render.
 */
const styles = StyleSheet.create({
  amounts: { alignItems: 'flex-end', gap: 2 },
  green: { color: theme.colors.brand.primaryDark },
});
