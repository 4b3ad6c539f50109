/*
 * Holds the building blocks of a story slide: the scrolling frame with its heads, and the panels,
 * amount card, facts and rows that go inside it. Callers nest them as children, and texts arrive
 * already formatted, apart from the capitals that some labels get here. None of them keeps state,
 * and the shared look comes from the feed's theme.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { BUTTON_ROOM } from '@/ui/screen/floatingButton';
import { Line } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';

interface SlideProps {
  eyebrow: string;
  title: string;
  children: ReactNode;
}

/**
 * The head scrolls along with the children. The title may take two lines, and the bottom padding
 * of `BUTTON_ROOM` keeps the end of the content clear of a floating button.
 */
export function Slide({ eyebrow, title, children }: SlideProps) {
  return (
    <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.slide}>
      <View style={styles.head}>
        <Line style={feedText.eyebrow}>{eyebrow.toUpperCase()}</Line>
        <Line lines={2} style={feedText.headline}>
          {title}
        </Line>
      </View>
      {children}
    </ScrollView>
  );
}

/**
 * Unlike `Slide`, it leaves the heading's letter case as given.
 */
export function Panel({ heading, children }: { heading?: string; children: ReactNode }) {
  return (
    <View style={feedLayout.panel}>
      <Line style={feedText.eyebrow}>{heading}</Line>
      {children}
    </View>
  );
}

/**
 * The amount comes as finished text, or null when there is none; the caption is shown either way.
 */
export function AmountCard({ amount, caption }: { amount: string | null; caption: string }) {
  return (
    <View style={[feedLayout.panel, styles.amountCard]}>
      <Line fit style={feedText.headline}>
        {amount}
      </Line>
      <Line lines={2} style={feedText.small}>
        {caption}
      </Line>
    </View>
  );
}

interface FactProps {
  label: string;
  value: string | null;
}

/**
 * Only null becomes a dash. An empty string stays empty, so a caller that wants the dash must pass
 * null.
 */
function Fact({ label, value }: FactProps) {
  return (
    <View style={styles.fact}>
      <Line style={feedText.eyebrow}>{label}</Line>
      <Line style={feedText.strong}>{value ?? '—'}</Line>
    </View>
  );
}

/**
 * Returns nothing for an empty list, as the panel would otherwise stand there as an empty box. The
 * keys come from `keyed`, because facts have no id of their own.
 */
export function FactsPanel({ facts }: { facts: FactProps[] }) {
  if (!facts.length) return null;
  return (
    <View style={[feedLayout.panel, feedLayout.wrap]}>
      {keyed(facts).map(([at, { label, value }]) => (
        <Fact key={at} label={label.toUpperCase()} value={value} />
      ))}
    </View>
  );
}

interface EntryProps {
  lead?: ReactNode;
  label?: string | null;
  detail?: string | null;
  amount?: string | null;
  children?: ReactNode;
}

/** A row of a panel. */
export function Entry({ lead, label, detail, amount, children }: EntryProps) {
  // The order is fixed: lead, the two texts, amount, then children at the far end.
  return (
    <View style={[feedLayout.row, styles.entry]}>
      {lead}
      <View style={feedLayout.fill}>
        <Line lines={2} style={feedText.strong}>
          {label}
        </Line>
        <Line lines={0} style={feedText.muted}>
          {detail}
        </Line>
      </View>
      <Line style={feedText.small}>{amount}</Line>
      {children}
    </View>
  );
}

/**
 * A fact takes at least 47% of the width, so two fit side by side with 6% left for the gap, and
 * three never do. The head's margin of -6 cuts the gap of 12 below it to 6.
 */
const styles = StyleSheet.create({
  slide: { gap: 12, padding: 16, paddingBottom: BUTTON_ROOM },
  head: { gap: 4, marginBottom: -6 },
  amountCard: {
    gap: 2,
    padding: 16,
    borderColor: feedColors.ctaBorder,
    backgroundColor: 'rgba(13,107,80,0.28)',
  },
  fact: { minWidth: '47%', maxWidth: '100%', gap: 3, paddingVertical: 2 },
  entry: { gap: 10 },
});
