import { StyleSheet, Text, View } from 'react-native';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { NumberField } from '@/ui/fields/NumberField';
import { TextField } from '@/ui/fields/TextField';
import { LARGEST_AMOUNT } from '@/ui/fields/typedNumber';
import { theme } from '@/ui/theme';
import { extractedLineTotal } from '../bills/amounts';
import type { ExtractedDocumentData } from '../records';
import type { Corrections } from './useCorrections';

/**
 * The extracted fields as inputs. No figure is worked out from the others: the paper is right, even where it miscounts. A credit note's
 * amounts are below zero.
 */
export function CorrectionFields({
  data,
  corrections,
}: {
  data: ExtractedDocumentData;
  corrections: Corrections;
}) {
  const { change, changeLine, numbers } = corrections;
  const lines = data.line_items ?? [];
  const figure = (label: string, key: 'subtotal' | 'tax_amount' | 'total_amount') => (
    <NumberField
      label={label}
      placeholder="0.00"
      fields={numbers}
      min={-LARGEST_AMOUNT}
      value={data[key] ?? null}
      onChange={(value) => change({ [key]: value })}
      containerStyle={key !== 'total_amount' && cardStyles.fill}
    />
  );

  return (
    <>
      <DetailCard title="Document Details">
        <TextField
          label="Vendor"
          placeholder="Vendor name"
          value={data.vendor_name ?? ''}
          onChangeText={(vendor_name) => change({ vendor_name })}
        />
        <View style={[styles.pair, styles.wrapping]}>
          <TextField
            label="Document #"
            placeholder="Document number"
            value={data.document_number ?? data.invoice_number ?? ''}
            onChangeText={(document_number) => change({ document_number })}
            containerStyle={styles.long}
          />
          <TextField
            label="Date"
            placeholder="YYYY-MM-DD"
            value={data.document_date ?? data.invoice_date ?? ''}
            error={corrections.dateError}
            onChangeText={(text) => change({ document_date: text.trim() })}
            containerStyle={styles.long}
          />
        </View>
        <View style={styles.pair}>
          {figure('Subtotal', 'subtotal')}
          {figure('Tax', 'tax_amount')}
        </View>
        {figure('Total', 'total_amount')}
      </DetailCard>

      <DetailCard
        title={`Line Items (${lines.length})`}
        action={
          <IconButton
            small
            icon="add-circle"
            label="Add line"
            color={theme.colors.brand.primary}
            onPress={corrections.addLine}
          />
        }
      >
        {!lines.length && <Remark>No line items. Tap + to add.</Remark>}
        {lines.map((line, index) => (
          <View key={corrections.keys[index]} style={styles.line}>
            <View style={cardStyles.spread}>
              <Text style={cardStyles.strong}>#{index + 1}</Text>
              <IconButton
                small
                icon="trash-outline"
                label={`Remove line ${index + 1}`}
                color="#ef4444"
                onPress={() => corrections.removeLine(index)}
              />
            </View>
            <TextField
              multiline
              label="Description"
              placeholder="Item description"
              value={line.description ?? ''}
              onChangeText={(description) => changeLine(index, { description })}
              style={styles.description}
            />
            <View style={styles.pair}>
              <NumberField
                label="Quantity"
                placeholder="0"
                fields={numbers}
                min={-LARGEST_AMOUNT}
                value={line.quantity ?? null}
                onChange={(value) => changeLine(index, { quantity: value ?? undefined })}
                containerStyle={cardStyles.fill}
              />
              <NumberField
                label="Unit Price"
                placeholder="0.00"
                fields={numbers}
                min={-LARGEST_AMOUNT}
                value={line.unit_price ?? null}
                onChange={(value) => changeLine(index, { unit_price: value ?? undefined })}
                containerStyle={cardStyles.fill}
              />
            </View>
            <Text style={cardStyles.strong}>
              Line Total: {formatCurrency(extractedLineTotal(line), data.currency)}
            </Text>
          </View>
        ))}
      </DetailCard>
    </>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', gap: theme.spacing.sm },
  wrapping: { flexWrap: 'wrap' },
  long: { flexGrow: 1, flexBasis: 140 },
  line: {
    gap: 10,
    padding: 12,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.neutral.surface,
  },
  description: { minHeight: 56 },
});
