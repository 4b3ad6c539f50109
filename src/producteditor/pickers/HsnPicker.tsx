import { useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import { type HsnCodeRecord, searchHSNCodes } from '@/inventory/lookups/hsnCodes';
import { Badge } from '@/ui/kit';
import { LoadFailed } from '@/ui/notices/Notice';
import { useSearch } from '@/ui/read/useSearch';
import { colors } from '@/ui/theme';
import type { ProductForm } from '../form/useProductForm';
import { looks } from '../looks';
import { PickerSheet } from './PickerSheet';
import { ClearRow, NoMatch, PickerRow, SecondLine } from './rows';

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
      title="Search HSN Codes"
      placeholder="Search by code or description..."
      search={pickerSearch}
      searching={searching}
      onSearch={handleHSNSearch}
      onClose={closePicker}
      data={error ? [] : found}
      renderItem={({ item }) => (
        <PickerRow
          label={`${item.code} ${item.description}`}
          isSelected={item.code === hsn_code}
          onSelect={() => select(item)}
        >
          <HsnTexts row={item} />
        </PickerRow>
      )}
      ListHeaderComponent={
        hsn_code && !pickerSearch ? <ClearRow label="Clear HSN Code" onSelect={handleHSNClear} /> : null
      }
      ListFooterComponent={
        error ? (
          <LoadFailed error={error} onRetry={retry} />
        ) : !found.length && !searching && pickerSearch.length >= 2 ? (
          <NoMatch text={`No HSN codes found for "${pickerSearch}"`}>
            <Text style={looks.small}>Try searching by category name or code</Text>
          </NoMatch>
        ) : null
      }
    />
  );
}

const HsnTexts = ({ row }: { row: HsnCodeRecord }) => (
  <View style={looks.fill}>
    <View style={looks.row}>
      <Text style={[looks.value, styles.code]}>{row.code}</Text>
      {row.gst_rate !== null && (
        <Badge
          label={`${row.gst_rate}%`}
          color={colors.semantic.info}
          backgroundColor={colors.semantic.infoSoft}
        />
      )}
      {row.level === 1 && <Badge label="Chapter" />}
    </View>
    <Text numberOfLines={2} style={looks.label}>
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
