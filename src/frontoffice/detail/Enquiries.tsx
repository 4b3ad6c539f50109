/*
 * Lists a session's product enquiries in one panel, with the number of them in its caption. The
 * rows keep the order of the array they are given; nothing is sorted here. Each row copes with
 * gaps in its data, such as a product that is missing or has no article number.
 */
import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Panel } from '@/ui/cards/Panel';
import { Badge } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { theme } from '@/ui/theme';
import { capitalised } from '@/ui/words';
import { common } from '../commonStyles';
import type { Enquiry } from './sessionDetail';

/** The products that the customer looked at during the session, in that order. */
export function Enquiries({ enquiries }: { enquiries: Enquiry[] }) {
  if (!enquiries.length) return <Notice icon="cube-outline" title="No product enquiries recorded" />;
  // Quantity and price are tested against null, so a 0 is still shown. An action such as
  // "price_check" is split at the underscore and capitalised word by word, giving "Price Check".
  return (
    <Panel style={common.card} caption={`Product Enquiries (${enquiries.length})`}>
      {enquiries.map(
        ({ id, products, action, quantity_enquired: quantity, unit_price_at_enquiry: price }, index) => (
          <View key={id} style={[styles.enquiry, index > 0 && styles.divided]}>
            <Text style={common.name}>{products?.name ?? 'Unknown Product'}</Text>
            {products?.sku ? <Text style={common.small}>{products.sku}</Text> : null}
            <View style={common.wrap}>
              <Badge label={action.split('_').map(capitalised).join(' ')} />
              {quantity !== null && <Text style={common.detail}>Qty: {quantity}</Text>}
              {price !== null && <Text style={common.number}>{formatCurrency(price)}</Text>}
            </View>
          </View>
        ),
      )}
    </Panel>
  );
}

/**
 * The dividing line belongs to the top of a row and is left out for the first, so that none stands
 * directly under the caption.
 */
const styles = StyleSheet.create({
  enquiry: { gap: 4 },
  divided: { paddingTop: theme.spacing.xs, borderTopWidth: 1, borderTopColor: theme.colors.neutral.border },
});
