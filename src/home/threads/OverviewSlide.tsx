/*
 * Draws the opening slide of a deck: the period, the main amounts, the counts and a list of
 * chapters that can be opened. It keeps no state; a press hands the chapter to the parent, which
 * moves the deck. Values are turned into text here, since the panels and cards take ready strings.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, Text } from 'react-native';
import { counted, dotted } from '@/ui/words';
import { Line } from '../feedKit';
import { keyed, longDate, moneyOf } from '../feedTexts';
import { feedColors, feedText } from '../feedTheme';
import { docsLabel } from './journeys';
import { AmountCard, Entry, FactsPanel, Panel, Slide } from './slideParts';
import type { DomainOverview, StoryChapter } from './threadRecords';

interface OverviewSlideProps {
  overview: DomainOverview;
  chapters: StoryChapter[];
  total: number;
  /**
   * Gets the chapter object itself, from the same list that the caller passed in.
   */
  onOpenChapter: (chapter: StoryChapter) => void;
}

export function OverviewSlide({ overview, chapters, total, onOpenChapter }: OverviewSlideProps) {
  const { overdue, due_soon: dueSoon } = overview;
  // Makes text of the numbers, the form in which the facts panel also gets the deadlines.
  const facts = overview.counts.map(({ label, value }) => ({ label, value: String(value) }));
  // Only counts above 0 take part: 2 overdue and 0 due soon give "2 overdue". When both are 0 the
  // text is empty, and the Deadlines row is left out.
  const deadlines = dotted(overdue > 0 && `${overdue} overdue`, dueSoon > 0 && `${dueSoon} due soon`);
  // Dates that come out empty are filtered before the join, so a period with only one known end
  // shows that date without a dash. A chapter without its own word for its documents falls back to
  // "records".
  return (
    <Slide eyebrow="Overview" title={overview.domain}>
      <Line style={feedText.body}>
        {[longDate(overview.window_from), longDate(overview.window_to)].filter(Boolean).join(' – ')}
      </Line>
      {keyed(overview.figures).map(([at, { amount, currency, label, journeys }]) => (
        <AmountCard
          key={at}
          amount={moneyOf(amount, currency)}
          caption={dotted(label, journeys.join(', '))}
        />
      ))}
      <FactsPanel facts={deadlines ? [...facts, { label: 'Deadlines', value: deadlines }] : facts} />
      {chapters.length ? (
        <Panel heading={`${counted(chapters.length, 'journey')} · ${total} records`.toUpperCase()}>
          {chapters.map((chapter) => (
            <Pressable
              key={chapter.offset}
              accessibilityRole="button"
              accessibilityLabel={`Open ${chapter.label}`}
              onPress={() => onOpenChapter(chapter)}
            >
              <Entry
                label={chapter.label}
                detail={`${chapter.n} ${docsLabel(chapter.n, chapter.docs_label || 'records')}`}
              >
                <Ionicons name="chevron-forward" size={18} color={feedColors.textMuted} />
              </Entry>
            </Pressable>
          ))}
        </Panel>
      ) : (
        <Text style={feedText.body}>No records in this domain yet.</Text>
      )}
    </Slide>
  );
}
