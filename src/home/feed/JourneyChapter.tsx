/*
 * Draws one section of a thread as a single line, label on one side and detail on the other, read
 * out as one element.
 */
import { View } from 'react-native';
import { dotted } from '@/ui/words';
import { Line } from '../feedKit';
import { feedLayout, feedText } from '../feedTheme';
import { chapterCounts } from '../threads/journeys';
import type { JourneySection } from '../threads/threadRecords';

export function JourneyChapter({ section }: { section: JourneySection }) {
  // The headline is a fallback for a section with neither state nor counts. The final empty string
  // keeps "undefined" out of the spoken label.
  const detail = dotted(section.state, chapterCounts(section)) || section.headline || '';
  return (
    <View accessible accessibilityLabel={`${section.label}: ${detail}`} style={feedLayout.spread}>
      <Line style={feedText.accent}>{section.label}</Line>
      <Line style={[feedText.small, feedLayout.shrink]}>{detail}</Line>
    </View>
  );
}
