/*
 * Draws the period choices as chips: the presets wrap over rows, and the months scroll sideways
 * below them. A pressed chip hands its whole period to onChoose, and the choice comes back through
 * the period prop, since nothing is stored here.
 */
import { ScrollView, Text, View } from 'react-native';
import { FeedChip } from '../feedKit';
import { feedLayout, feedText } from '../feedTheme';
import { type BusinessPeriod, monthChoices, PERIOD_PRESETS, periodKey, periodLabel } from './businessPeriod';

interface PeriodPickerProps {
  period: BusinessPeriod;
  onChoose: (period: BusinessPeriod) => void;
}

export function PeriodPicker({ period, onChoose }: PeriodPickerProps) {
  // Choices are compared by key, not by object, since the months are built anew on each render.
  const chip = (choice: BusinessPeriod) => (
    <FeedChip
      key={periodKey(choice)}
      label={periodLabel(choice)}
      chosen={periodKey(choice) === periodKey(period)}
      onPress={() => onChoose(choice)}
    />
  );
  return (
    <View style={feedLayout.stack}>
      <View style={feedLayout.wrap}>{PERIOD_PRESETS.map(({ preset }) => chip({ preset }))}</View>
      <Text style={[feedText.eyebrow, { textTransform: 'uppercase' }]}>Or pick a month</Text>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={feedLayout.row}>
        {monthChoices(new Date()).map((month) => chip({ preset: 'custom', ...month }))}
      </ScrollView>
    </View>
  );
}
