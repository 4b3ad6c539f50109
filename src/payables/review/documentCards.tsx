import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { getDocumentDownloadUrl } from '@/app/backend/files/uploads';
import { formatCurrency } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Labelled } from '@/ui/cards/Labelled';
import { Button } from '@/ui/kit';
import { useRead } from '@/ui/read/useRead';
import type { DocumentValidationIssue, ExtractedDocumentData } from '../records';

/** The photo, behind a button. Without an address there is no button. */
export function Preview({ filePath }: { filePath: string }) {
  const [isShown, setShown] = useState(false);
  const { data: uri } = useRead({
    question: ['document picture', filePath],
    read: () => getDocumentDownloadUrl(filePath),
    enabled: !!filePath,
    fresh: true,
    retries: 3,
    logAs: 'No address for the preview:',
  });
  if (!uri) return null;
  return (
    <>
      <Button
        title={isShown ? 'Hide Preview' : 'Show Preview'}
        variant="secondary"
        onPress={() => setShown(!isShown)}
      />
      {isShown && (
        <Image
          accessibilityLabel="The document"
          source={{ uri }}
          resizeMode="contain"
          style={styles.preview}
        />
      )}
    </>
  );
}

const barOf = (severity: string) =>
  severity === 'error' ? '#ef4444' : severity === 'warning' ? '#f59e0b' : '#3b82f6';

export function Issues({ issues }: { issues: DocumentValidationIssue[] }) {
  if (!issues.length) return null;
  return (
    <DetailCard title="Issues">
      {issues.map(({ field, issue, severity }) => (
        <View key={`${field}: ${issue}`} style={[styles.issue, { borderColor: barOf(severity) }]}>
          <Text style={[cardStyles.strong, styles.field]}>{field}</Text>
          <Text style={cardStyles.detail}>{issue}</Text>
        </View>
      ))}
    </DetailCard>
  );
}

/** What was read from the paper. */
export function ExtractedFields({ data }: { data: ExtractedDocumentData }) {
  const money = (amount?: number | null) => (amount == null ? '-' : formatCurrency(amount, data.currency));
  const lines = data.line_items ?? [];
  return (
    <>
      <DetailCard title="Document Details">
        <Labelled label="Vendor" value={data.vendor_name || '-'} />
        <Pair
          left={['Document #', data.document_number || data.invoice_number || '-']}
          right={['Date', data.document_date || data.invoice_date || '-']}
        />
        {(data.subtotal ?? data.tax_amount) != null && (
          <Pair left={['Subtotal', money(data.subtotal)]} right={['Tax', money(data.tax_amount)]} />
        )}
        {data.total_amount != null && <Labelled label="Total" value={money(data.total_amount)} />}
      </DetailCard>
      {lines.length > 0 && (
        <DetailCard title={`Line Items (${lines.length})`}>
          {lines.map(({ description, quantity, unit_price, line_total, total, amount }, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: extracted lines have only their place.
            <View key={index}>
              <View style={cardStyles.spread}>
                <Text numberOfLines={2} style={cardStyles.text}>
                  {description || '-'}
                </Text>
                {(line_total ?? total ?? amount ?? unit_price) != null && (
                  <Text style={cardStyles.strong}>{money(line_total ?? total ?? amount)}</Text>
                )}
              </View>
              <Text style={cardStyles.small}>
                Qty: {quantity ?? '-'}
                {unit_price != null && ` × ${money(unit_price)}`}
              </Text>
            </View>
          ))}
        </DetailCard>
      )}
    </>
  );
}

const Pair = ({ left, right }: Record<'left' | 'right', [label: string, value: string]>) => (
  <View style={cardStyles.row}>
    {[left, right].map(([label, value]) => (
      <View key={label} style={cardStyles.fill}>
        <Labelled label={label} value={value} />
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({
  preview: { height: 300, borderRadius: 12, backgroundColor: '#000000' },
  issue: { gap: 2, paddingLeft: 10, borderLeftWidth: 3 },
  field: { textTransform: 'capitalize' },
});
