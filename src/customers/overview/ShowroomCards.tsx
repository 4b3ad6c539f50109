import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { Figure } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { ProductPicture } from '@/ui/cards/ProductPicture';
import { Badge, Currency } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatDayWithYear } from '@/ui/time/dates';
import { keyInWords } from '@/ui/words';
import { outcomeLook } from '../visits/outcomeLook';
import { RevisitBadge } from '../visits/RevisitBadge';
import type { Customer360Data } from './customer360';
import { Entry, RowsSection, text } from './sections';
import { durationOf } from './wording';

export const SessionsCard = ({ sessions }: Customer360Data) => (
  <RowsSection title="Session Activity" icon="activity" color="#8B5CF6" rows={sessions}>
    {(rows) =>
      rows.map((session) => (
        <View key={session.id} style={styles.box}>
          <Entry title={session.session_number} lines={[formatDayWithYear(session.started_at)]}>
            {session.outcome ? <LookBadge look={outcomeLook(session.outcome)} /> : null}
            <Text style={text.small}>{durationOf(session.started_at, session.ended_at)}</Text>
          </Entry>
          {session.is_revisit && (
            <RevisitBadge
              compact
              isRevisit
              visitNumber={session.visit_number}
              daysSinceLastVisit={session.days_since_last_visit}
            />
          )}
          <View style={text.wrap}>
            <IconFact icon="feather:eye">{`${session.products_scanned} scanned`}</IconFact>
            <IconFact icon="feather:shopping-cart">{`${session.products_added_to_bucket} added`}</IconFact>
            <IconFact icon="feather:dollar-sign">{`${formatCurrency(session.total_enquiry_value)} enquiry`}</IconFact>
            <IconFact icon="feather:map-pin">{keyInWords(session.location_type || 'showroom')}</IconFact>
          </View>
        </View>
      ))
    }
  </RowsSection>
);

const ACTION_BADGES = [
  { action: 'scanned', label: 'Scanned', color: '#6366F1', backgroundColor: '#EEF2FF' },
  { action: 'viewed', label: 'Viewed', color: '#3B82F6', backgroundColor: '#DBEAFE' },
  { action: 'added_to_bucket', label: 'Added', color: '#10B981', backgroundColor: '#D1FAE5' },
  { action: 'removed_from_bucket', label: 'Removed', color: '#EF4444', backgroundColor: '#FEE2E2' },
  { action: 'discount_requested', label: 'Discount', color: '#F59E0B', backgroundColor: '#FEF3C7' },
];

export const InterestsCard = ({ interests }: Customer360Data) => (
  <RowsSection title="Product Interests" icon="heart" color="#EC4899" rows={interests}>
    {(rows) =>
      rows.map(({ product_id, name, sku, image_url, actions }) => (
        <Entry
          key={product_id}
          leading={<ProductPicture url={image_url} size={40} />}
          title={name ?? ''}
          lines={[sku]}
        >
          {ACTION_BADGES.filter(({ action }) => actions.includes(action)).map(({ action, ...badge }) => (
            <Badge key={action} {...badge} style={styles.badge} />
          ))}
        </Entry>
      ))
    }
  </RowsSection>
);

export const TopProductsCard = ({ topProducts }: Customer360Data) => (
  <RowsSection title="Top Products Purchased" icon="award" color="#F59E0B" rows={topProducts}>
    {(rows) => (
      <View style={styles.grid}>
        {rows.map(({ product_id, name, image_url, total_qty, total_revenue }, index) => (
          <View key={product_id} style={[styles.box, styles.product]}>
            <View style={styles.rank}>
              <ProductPicture url={image_url} size={40} />
              <Text style={text.small}>#{index + 1}</Text>
            </View>
            <Text numberOfLines={2} style={text.strong}>
              {name}
            </Text>
            <Text style={text.small}>{total_qty} units</Text>
            <Currency size="sm" amount={total_revenue} />
          </View>
        ))}
      </View>
    )}
  </RowsSection>
);

export const BucketCard = ({ cart }: Customer360Data) => (
  <RowsSection title="Active Bucket" icon="shopping-cart" color="#0EA5E9" rows={cart?.lines}>
    {(rows) => (
      <>
        {rows.map(({ id, product_name, quantity, unit_price, discount_percent, line_total, expires_at }) => (
          <Entry
            key={id}
            title={product_name || 'Item'}
            lines={[
              `Qty: ${quantity || 1} × ${formatCurrency(unit_price)}${(discount_percent ?? 0) > 0 ? ` (-${discount_percent}%)` : ''}`,
              expires_at && `Expires ${formatDayWithYear(expires_at)}`,
            ]}
          >
            <Currency size="sm" amount={line_total ?? 0} />
          </Entry>
        ))}
        {cart && cart.count > rows.length && (
          <Text style={text.small}>and {cart.count - rows.length} more</Text>
        )}
        {cart && <Figure sum label="Bucket Total" amount={cart.total} />}
      </>
    )}
  </RowsSection>
);

const styles = StyleSheet.create({
  badge: { alignSelf: 'flex-end' },
  box: { gap: 6, padding: 10, borderRadius: theme.radius.md, backgroundColor: theme.colors.neutral.surface },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 10 },
  product: { width: '48.5%', gap: 4 },
  rank: { flexDirection: 'row', justifyContent: 'space-between' },
});
