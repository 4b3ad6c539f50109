import { useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { type HsnCodeRecord, searchHSNCodes } from '@/inventory/lookups/hsnCodes';
import { ClosePicker, NoneRow, PickerRow } from '@/ui/asking/PickerRow';
import { PickerSheet } from '@/ui/asking/PickerSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Badge } from '@/ui/kit';
import { LoadFailed } from '@/ui/notices/Notice';
import { useSearch } from '@/ui/read/useSearch';
import { colors } from '@/ui/theme';
import type { ProductForm } from '../form/useProductForm';
import { NoMatch, SecondLine } from './rows';

const ROWS = 30;

export function HsnPicker({ form, closePicker }: { form: ProductForm; closePicker: () => void }) {
  const [pickerSearch, handleHSNSearch] = useState('');
  const { found, searching, error, retry } = useSearch({
    question: ['hsn codes'],
    text: pickerSearch,
    search: (text) => searchHSNCodes(text, ROWS),
    logAs: 'HSN search error:',
  });
  const { hsn_code } = form.formData;

  function handleHSNClear() {
    form.updateField('hsn_code', '');
    closePicker();
  }

  function select(row: HsnCodeRecord) {
    form.handleHSNSelect(row);
    closePicker();
  }

  return (
    <PickerSheet
      head={<SheetHead title="Search HSN Codes" />}
      search={{
        accessibilityLabel: 'Search',
        placeholder: 'Search by code or description...',
        value: pickerSearch,
        onChangeText: handleHSNSearch,
        searching,
      }}
      onClose={closePicker}
      data={error ? [] : found}
      // A tap on the marked code chooses it again, for its tax rate: the category may have brought the code without one.
      renderItem={({ item }) => (
        <ClosePicker value={null}>
          <PickerRow
            label={`${item.code} ${item.description}`}
            chosen={item.code === hsn_code}
            onPress={() => select(item)}
          >
            <HsnTexts row={item} />
          </PickerRow>
        </ClosePicker>
      )}
      ListHeaderComponent={
        hsn_code && !pickerSearch ? <NoneRow label="Clear HSN Code" onPress={handleHSNClear} /> : null
      }
      ListFooterComponent={
        error ? (
          <LoadFailed error={error} onRetry={retry} />
        ) : !found.length && !searching && pickerSearch.length >= 2 ? (
          <NoMatch text={`No HSN codes found for "${pickerSearch}"`}>
            <Text style={cardStyles.small}>Try searching by category name or code</Text>
          </NoMatch>
        ) : null
      }
    />
  );
}

const HsnTexts = ({ row }: { row: HsnCodeRecord }) => (
  <View>
    <View style={cardStyles.row}>
      <Text style={[cardStyles.text, styles.code]}>{row.code}</Text>
      {row.gst_rate !== null && (
        <Badge
          label={`${row.gst_rate}%`}
          color={colors.semantic.info}
          backgroundColor={colors.semantic.infoSoft}
        />
      )}
      {row.level === 1 && <Badge label="Chapter" />}
    </View>
    <Text numberOfLines={2} style={cardStyles.label}>
      {row.description}
    </Text>
    {row.level > 1 && row.chapter_name ? (
      <SecondLine>{`Chapter ${row.chapter}: ${row.chapter_name}`}</SecondLine>
    ) : null}
  </View>
);

const styles = StyleSheet.create({
  code: { fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace', fontWeight: '700' },
});
