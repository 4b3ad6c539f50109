/*
 * Draws the page that ends a run of insights: it names the areas they covered and offers the way
 * back through onClose.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Text, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { counted } from '@/ui/words';
import { FeedButton } from '../feedKit';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { categoryLabel } from './insightLabels';

export function ClosingCard({ insights, onClose }: { insights: InsightDeckItem[]; onClose: () => void }) {
  // Duplicates are removed by label and not by category, so two categories with the same label
  // count once. Insights labelled A, B and A give two areas in the order first seen. Being unique,
  // the labels can also serve as keys in the list below.
  const areas = [...new Set(insights.map(({ category }) => categoryLabel(category)))];
  return (
    <View style={feedLayout.middle}>
      <Ionicons name="checkmark-circle" size={64} color={feedColors.accent} />
      <Text style={feedText.headline}>You're all caught up</Text>
      <Text style={feedText.body}>{`Reviewed today — ${counted(areas.length, 'area')}`}</Text>
      <View style={[feedLayout.wrap, { justifyContent: 'center', columnGap: 16 }]}>
        {areas.map((area) => (
          <View key={area} style={feedLayout.row}>
            <Ionicons name="checkmark" size={16} color={feedColors.accent} />
            <Text style={feedText.body}>{area}</Text>
          </View>
        ))}
      </View>
      <FeedButton label="Back to Home" onPress={onClose} />
    </View>
  );
}
