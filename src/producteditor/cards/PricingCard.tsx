import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { typedOrZero } from '@/ui/fields/typedNumber';
import { colors, radius, spacing } from '@/ui/theme';
import { costPreviews, type Preview, retailPreviews } from '../form/previews';
import { FigureField } from './FigureField';
import type { CardProps } from './fields';
import { HsnField } from './HsnField';

export function PricingCard({ form, openPicker }: CardProps) {
  const { formData } = form;
  const hasCost = typedOrZero(formData.cost_price) > 0;
  const hasMarkup = hasCost && typedOrZero(formData.margin_percent) > 0;
  const hasPrice = typedOrZero(formData.selling_price) > 0;
  return (
    <DetailCard title="Pricing">
      <FigureField form={form} field="cost_price" />
      <View style={cardStyles.pair}>
        <FigureField form={form} field="margin_percent" flex={1} />
        <FigureField form={form} field="max_discount_percent" flex={1} />
      </View>
      <FigureField form={form} field="target_margin_after_discount" hint={hasMarkup && '(auto)'} />
      <FigureField form={form} field="selling_price" hint={hasCost && '(auto from markup)'} />
      <Previews lines={costPreviews(formData)} />
      <View style={cardStyles.widePair}>
        <FigureField form={form} field="mrp_markup" flex={1} />
        <FigureField form={form} field="mrp" flex={2} hint={hasPrice && '(auto from markup)'} />
      </View>
      <FigureField form={form} field="tax_rate" />
      <Previews lines={retailPreviews(formData)} />
      <HsnField form={form} onPress={() => openPicker('hsn')} />
    </DetailCard>
  );
}

const TONES = {
  gain: { color: colors.semantic.success, fill: '#F0FDF4' },
  caution: { color: colors.semantic.warning, fill: '#FFFBEB' },
  danger: { color: colors.semantic.danger, fill: '#FEF2F2' },
  offer: { color: colors.brand.primary, fill: '#F0FDF4' },
  plain: { color: colors.text.secondary, fill: colors.neutral.card },
};

const Previews = ({ lines }: { lines: Preview[] }) =>
  lines.map(({ icon, tone, text }) => (
    <View key={icon} style={[cardStyles.row, styles.preview, { backgroundColor: TONES[tone].fill }]}>
      <Ionicons name={icon} size={16} color={TONES[tone].color} />
      <Text style={[cardStyles.fill, cardStyles.small, tone === 'danger' && { color: TONES.danger.color }]}>
        {text}
      </Text>
    </View>
  ));

const styles = StyleSheet.create({
  preview: { padding: spacing.xs, borderRadius: radius.sm },
});
