import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useState } from 'react';
import { Image, Pressable, StyleSheet, Text, View } from 'react-native';
import { getDocumentDownloadUrl } from '@/app/backend/files/uploads';
import { FittedText } from '@/platform/FittedText';
import { formatCurrency } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { cardStyles } from '@/ui/cards/cardStyles';
import { Badge, Card } from '@/ui/kit';
import { useRead } from '@/ui/read/useRead';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import {
  confidenceColor,
  confidenceText,
  type DocumentLook,
  documentLook,
  typeInWords,
} from '../documents/documentLooks';
import type { DocumentUploadRecord } from '../records';

interface DocumentRowProps {
  document: DocumentUploadRecord;
  withPicture: boolean;
  actions: Record<'open' | 'reprocess' | 'delete', (document: DocumentUploadRecord) => void>;
}

export const DocumentRow = memo(function DocumentRow({ document, withPicture, actions }: DocumentRowProps) {
  const onReprocess = () => actions.reprocess(document);
  const { status, file_name, extracted_data: data, confidence_score: score } = document;
  const look = documentLook(status);
  return (
    <Card style={[cardStyles.listed, styles.card]}>
      <Pressable
        accessibilityRole="button"
        onPress={() => actions.open(document)}
        onLongPress={onReprocess}
        style={styles.body}
      >
        <DocumentThumbnail
          key={document.file_path}
          filePath={withPicture ? document.file_path : ''}
          look={look}
        />
        <View style={styles.texts}>
          <FittedText style={cardStyles.strong}>{file_name}</FittedText>
          <Text numberOfLines={2} style={cardStyles.small}>
            {typeInWords(document.document_type) || 'Unknown'} • {data?.vendor_name || '-'}
          </Text>
          <Text style={cardStyles.small}>{formatPattern(document.created_at, 'd MMM yyyy')}</Text>
          <View style={styles.figures}>
            {data?.total_amount != null && (
              <Text style={styles.amount}>{formatCurrency(data.total_amount, data.currency)}</Text>
            )}
            {score !== null && (
              <Text style={[cardStyles.small, { color: confidenceColor(score) }]}>
                {confidenceText(score)}
              </Text>
            )}
            <Badge label={look.label} color={look.color} backgroundColor={look.background} />
          </View>
        </View>
        <Ionicons name="chevron-forward" size={14} color={theme.colors.text.muted} />
      </Pressable>
      <View>
        {(status === 'failed' || status === 'rejected') && (
          <IconButton icon="refresh" color="#007AFF" label={`Reprocess ${file_name}`} onPress={onReprocess} />
        )}
        <IconButton
          icon="trash-outline"
          color="#ef4444"
          label={`Delete ${file_name}`}
          onPress={() => actions.delete(document)}
        />
      </View>
    </Card>
  );
});

function DocumentThumbnail({ filePath, look }: { filePath: string; look: DocumentLook }) {
  const { data: uri } = useRead({
    question: ['document picture', filePath],
    read: () => getDocumentDownloadUrl(filePath),
    enabled: !!filePath,
    fresh: true,
  });
  const [isBroken, setBroken] = useState(false);
  return (
    <View style={[styles.thumbnail, { backgroundColor: look.background }]}>
      <Ionicons name={look.icon} size={24} color={look.color} />
      {uri && !isBroken ? (
        <Image
          source={{ uri }}
          resizeMethod="resize"
          resizeMode="cover"
          onError={() => setBroken(true)}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 0, padding: 0 },
  body: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 12, paddingLeft: 10 },
  texts: { flex: 1, gap: 2 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6 },
  amount: { fontSize: 12, fontWeight: '700', color: theme.colors.text.primary },
  thumbnail: {
    width: 50,
    height: 50,
    borderRadius: 8,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
});
