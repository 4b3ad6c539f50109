import { useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { whyFailed } from '@/app/backend/failures';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { IconButton } from '@/ui/buttons/IconButton';
import { ProgressBar } from '@/ui/cards/ProgressBar';
import { Button } from '@/ui/kit';
import { Loading } from '@/ui/notices/Notice';
import type { Read } from '@/ui/read/useRead';
import { common, MessageCard, NOT_LOADING } from '../cards';
import { SUMMARY_GREEN } from '../form/palette';
import { grouped } from '../overview/formats';
import { RecordRow } from './RecordRow';
import { capNote, type SummaryDetail, type SummaryDetailRow } from './summaryDetail';

/** The routes that a record can open, each with the permissions that allow it. One is enough. */
const RECORD_ROUTES = new Map([
  ['LeadDetail', ['leaddetail', 'leads']],
  ['SessionDetail', ['sessions']],
  ['QuoteDetail', ['quotedetail', 'quotes']],
  ['OrderDetail', ['orderdetail', 'orders']],
  ['InvoiceDetail', ['invoices']],
]);

interface SummaryDetailSheetProps {
  visible: boolean;
  onClose: () => void;
  read: Read<SummaryDetail>;
  periodLabel: string;
  listLabel: string;
  accent: string;
  can: (...permissions: string[]) => boolean;
  onOpenRecord: (row: SummaryDetailRow) => void;
  onOpenCustomer: (customerId: string) => void;
  onOpenProduct: (productId: string) => void;
  onOpenList?: () => void;
}

/** The records behind a figure. The screen around it loads them and opens what is pressed. */
export function SummaryDetailSheet({
  visible,
  onClose,
  read,
  periodLabel,
  listLabel,
  accent,
  can,
  ...links
}: SummaryDetailSheetProps) {
  const [expandedId, setExpandedId] = useState<string | null>(null);
  const detail = read.data;
  const listWords = `Open the full ${listLabel} list`;
  const mayOpen = ({ route }: SummaryDetailRow) => can(...(RECORD_ROUTES.get(route) ?? []));
  return (
    <BottomSheet
      visible={visible}
      onClose={onClose}
      title={detail?.label ?? 'Records'}
      message={detail ? `${periodLabel} · ${grouped(Math.round(detail.total))} total` : periodLabel}
    >
      <View style={styles.close}>
        <IconButton small icon="close" label="Close" onPress={onClose} />
      </View>
      {read.status === 'loading' && <Loading />}
      {!!read.error && (
        <MessageCard
          title={`Couldn't load these records. ${whyFailed(read.error, 'This is a connection problem, not an empty list.')}`}
          onRetry={read.retry}
        />
      )}
      {detail && !read.error && (
        <FlatList
          data={detail.rows}
          keyExtractor={({ id }) => id}
          initialNumToRender={12}
          windowSize={7}
          ListHeaderComponent={<Breakdown detail={detail} accent={accent} />}
          ListEmptyComponent={<Text style={common.body}>{`Nothing in this period. ${NOT_LOADING}`}</Text>}
          ListFooterComponentStyle={styles.footer}
          ListFooterComponent={
            links.onOpenList && (
              <Button
                size="lg"
                iconAfter="arrow-forward"
                color={SUMMARY_GREEN}
                title={listWords}
                label={`${listWords} for ${periodLabel}`}
                onPress={links.onOpenList}
              />
            )
          }
          renderItem={({ item }) => (
            <RecordRow
              row={item}
              accent={accent}
              expanded={item.id === expandedId}
              onToggle={() => setExpandedId(item.id === expandedId ? null : item.id)}
              onOpenRecord={mayOpen(item) ? links.onOpenRecord : undefined}
              onOpenCustomer={can('customers') ? links.onOpenCustomer : undefined}
              onOpenProduct={links.onOpenProduct}
            />
          )}
        />
      )}
    </BottomSheet>
  );
}

function Breakdown({ detail, accent }: { detail: SummaryDetail; accent: string }) {
  if (!detail.breakdown.length) return null;
  const most = Math.max(1, ...detail.breakdown.map(({ n }) => n));
  const note = capNote(detail);
  return (
    <View style={styles.breakdown}>
      {detail.breakdown.map(({ key, label, n }) => (
        <View key={key} style={common.row}>
          <Text style={[common.small, styles.group]}>{label}</Text>
          <View style={common.fill}>
            <ProgressBar percent={Math.max(3, (n / most) * 100)} color={accent} />
          </View>
          <Text style={[common.strong, styles.count]}>{n}</Text>
        </View>
      ))}
      {note && <Text style={common.small}>{note}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  close: { position: 'absolute', top: 18, right: 16 },
  breakdown: { gap: 6, paddingBottom: 12 },
  group: { width: 116 },
  count: { minWidth: 28, textAlign: 'right' },
  footer: { paddingTop: 12 },
});
