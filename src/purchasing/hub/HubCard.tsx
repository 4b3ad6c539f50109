/*
 * Draws one row of the receiving hub, choosing the card by the row's `kind`. Most of the cards
 * share one layout, a title over a detail with something at the right edge, and differ in where a
 * press leads. The component holds no state and reads nothing itself: what it shows comes from the
 * row.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DEEP_AMBER, SLATE, TEAL } from '@/ui/cards/inks';
import { LookBadge } from '@/ui/cards/LookBadge';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Card } from '@/ui/kit';
import { formatShortDate } from '@/ui/time/dates';
import { Counters } from '../facts';
import type { GoodsReceiptListEntry } from '../records';
import { look, receiptLook } from '../statusLooks';
import type { HubRow } from './hubRows';

const NO_SUPPLIER = 'No supplier linked';
/**
 * Built once at module level, since it is the same for every draft.
 */
const RESUME = look('Resume', '#FFFFFF', TEAL);

/**
 * A missing or empty order number gives "No PO linked"; the number 17 gives "PO 17".
 */
const orderText = ({ po_number }: GoodsReceiptListEntry) => (po_number ? `PO ${po_number}` : 'No PO linked');

interface HeadProps {
  title: string;
  detail: string;
  /**
   * Left out, the detail wraps over as many lines as it needs. Order cards pass 1, so a long
   * supplier name is cut short instead.
   */
  detailLines?: number;
  leading?: ReactNode;
  /** In place of the chevron. */
  children?: ReactNode;
}

/**
 * The chevron gives way to any child other than null or undefined, so a card with a badge has no
 * chevron beside it.
 */
const Head = ({ title, detail, detailLines, leading, children }: HeadProps) => (
  <View style={cardStyles.row}>
    {leading}
    <View style={cardStyles.texts}>
      <Text style={cardStyles.title}>{title}</Text>
      <Text numberOfLines={detailLines} style={cardStyles.detail}>
        {detail}
      </Text>
    </View>
    {children ?? <Ionicons name="chevron-forward" size={18} color={SLATE} />}
  </View>
);

/**
 * There is no default case, so a new kind in `HubRow` needs its own case here, or its row would
 * come out blank.
 */
export function HubCard({ row }: { row: HubRow }) {
  const navigation = useAppNavigation();
  switch (row.kind) {
    case 'heading':
      return <SectionHeading capitals title={row.text} />;
    case 'remark':
      return (
        <Card>
          <Text style={cardStyles.detail}>{row.text}</Text>
        </Card>
      );
    // Passes no `grnId`, so the inspection screen opens on its queue and not on one receipt.
    case 'inspection':
      return (
        <Card onPress={() => navigation.navigate('QualityInspection')}>
          <Head
            title="Quality Inspection"
            detail={row.text}
            leading={<Ionicons name="shield-checkmark" size={26} color={TEAL} />}
          />
        </Card>
      );
    // Starts a receipt from the order's id. The Pending counter is amber only above zero: with 4
    // pending its third entry is the colour, with 0 it is `false`.
    case 'order': {
      const { order } = row;
      return (
        <Card
          style={cardStyles.stack}
          onPress={() => navigation.navigate('ReceiveGoods', { poId: order.id })}
        >
          <Head
            title={order.po_number}
            detail={`${order.supplier_name ?? NO_SUPPLIER} · ${formatShortDate(order.order_date)}`}
            detailLines={1}
          />
          <Counters
            of={[
              ['Expected', order.expected_qty],
              ['Received', order.received_qty, TEAL],
              ['Pending', order.pending_qty, order.pending_qty > 0 && DEEP_AMBER],
              ['Lines', order.item_count],
            ]}
          />
        </Card>
      );
    }
    // Goes to the same screen as an order but with `grnId`, the id of the receipt already begun,
    // in place of `poId`.
    case 'draft':
      return (
        <Card onPress={() => navigation.navigate('ReceiveGoods', { grnId: row.receipt.id })}>
          <Head
            title={row.receipt.grn_number}
            detail={`${orderText(row.receipt)} · ${row.receipt.supplier_name ?? NO_SUPPLIER}`}
          >
            <LookBadge look={RESUME} />
          </Head>
        </Card>
      );
    // Has no `onPress`: a submitted receipt is shown here with its status but cannot be opened
    // from this card.
    case 'recent':
      return (
        <Card>
          <Head
            title={row.receipt.grn_number}
            detail={`${orderText(row.receipt)} · ${formatShortDate(row.receipt.receipt_date)}`}
          >
            <LookBadge look={receiptLook(row.receipt.status)} />
          </Head>
        </Card>
      );
  }
}
