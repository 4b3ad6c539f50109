import { FlatList, StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { roundedSumBy } from '@/ui/amounts/sums';
import { FullSheet } from '@/ui/asking/FullSheet';
import { CheckBox } from '@/ui/fields/CheckBox';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { formatRelativeTime } from '@/ui/time/dates';
import { counted, dotted } from '@/ui/words';
import { ChosenCard, toggled } from '../ChosenCard';
import { layout, texts } from '../styles';
import { methodLabel } from '../vocabulary';
import type { UnsettledCollection, UnsettledDriverSummary } from './unsettledCash';
import { useSettleSheet } from './useSettleSheet';

export function SettleSheet({ driver, onClose }: { driver: UnsettledDriverSummary; onClose: () => void }) {
  const sheet = useSettleSheet(driver.driver_id, onClose);
  const { read, chosen, total, leftOut, setLeftOut } = sheet;
  const collections = read.data ?? [];
  const allChosen = chosen.length > 0 && chosen.length === collections.length;
  const count = read.data?.length ?? driver.unsettled_count;
  const held = read.data ? roundedSumBy(collections, ({ cod_amount }) => cod_amount) : driver.total_unsettled;

  return (
    <FullSheet title="Settle Collections" busy={sheet.processing} onClose={onClose}>
      <FlatList
        keyboardShouldPersistTaps="handled"
        data={collections}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <Row
            collection={item}
            chosen={!leftOut.includes(item.id)}
            onPress={() => setLeftOut(toggled(leftOut, item.id))}
          />
        )}
        ListHeaderComponent={
          <View style={layout.cards}>
            <View>
              <Text style={texts.heading}>{driver.driver_name}</Text>
              <Text style={texts.body}>{`${counted(count, 'collection')} · ${formatCurrency(held)}`}</Text>
            </View>
            <OutOfDate read={read} flush />
            <View style={layout.apart}>
              <CheckBox
                label={allChosen ? 'Deselect All' : 'Select All'}
                checked={allChosen}
                onChange={(all) => setLeftOut(all ? [] : collections.map(({ id }) => id))}
              />
              <Text
                style={[texts.strong, texts.good]}
              >{`${chosen.length} selected · ${formatCurrency(total)}`}</Text>
            </View>
          </View>
        }
        ListEmptyComponent={
          read.data ? (
            <Notice icon="checkmark-done-outline" title="No unsettled collections" />
          ) : (
            <NotReady read={read} failedTitle="Failed to load driver collections" />
          )
        }
      />
      <BottomActionBar>
        <View style={layout.stack}>
          <TextField
            label="Settlement Reference *"
            placeholder="e.g., CASH-20260612-001"
            autoCorrect={false}
            value={sheet.reference}
            onChangeText={sheet.setReference}
          />
          <TextField
            multiline
            accessibilityLabel="Notes"
            placeholder="Notes (optional)"
            value={sheet.notes}
            onChangeText={sheet.setNotes}
            style={styles.notes}
          />
          <Button
            title={`Settle ${formatCurrency(total)}`}
            icon="feather:check"
            size="lg"
            disabled={!chosen.length}
            loading={sheet.processing}
            onPress={sheet.handleProcessSettlement}
          />
        </View>
      </BottomActionBar>
    </FullSheet>
  );
}

function Row({
  collection: one,
  ...choice
}: {
  collection: UnsettledCollection;
  chosen: boolean;
  onPress: () => void;
}) {
  const facts = [
    methodLabel(one.payment_method),
    one.invoice_number,
    one.cod_collected_at && formatRelativeTime(one.cod_collected_at),
  ];
  return (
    <ChosenCard kind="checkbox" {...choice}>
      <View style={layout.apart}>
        <Text style={texts.strong}>{one.delivery_number}</Text>
        <Text style={[texts.strong, texts.due]}>{formatCurrency(one.cod_amount)}</Text>
      </View>
      <Text style={texts.body}>{one.customer_name}</Text>
      <Text style={texts.small}>{dotted(...facts)}</Text>
    </ChosenCard>
  );
}

// Low, to leave room for the list above it on a small phone.
const styles = StyleSheet.create({ notes: { minHeight: 0, height: 44 } });
