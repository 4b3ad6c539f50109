/*
 * Shows the user's business figures as a post, with a chip that opens a period picker and rows of
 * tiles below. `useWidgets` holds the period and the answer; the post itself only keeps whether
 * the picker is open and whether it has appeared yet. Choosing a period goes back through
 * `choose`, and the texts, tiles or placeholders follow from what comes back. Tiles and
 * placeholders take their sizes from the same span functions, so both use the same grid.
 */
import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { readAgain } from '@/ui/read/readAgain';
import { PostFrame } from '../feed/PostFrame';
import { FeedButton, FeedChip } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { INSIGHT_DECK } from '../useInsightDeck';
import { formatWindow, periodLabel } from './businessPeriod';
import { PeriodPicker } from './PeriodPicker';
import { planSpans, rowHeight, tileWidth } from './spans';
import { Tile } from './Tile';
import { useWidgets, WIDGETS } from './useWidgets';
import { type BusinessWidget, hasSeries } from './widgetFigures';

/**
 * Used both as the space between tiles and in working out their width, so the two can't drift
 * apart.
 */
const GAP = 10;

/**
 * The post "Your business" on Home: the figures that the assistant service chooses for the user's role, over a period that the
 * user can change.
 */
export function FeedWidgetPost() {
  const { period, choose, answer, failed, widgets } = useWidgets();
  const [picking, setPicking] = useState(false);
  const [shown, setShown] = useState(false);
  // The width left for a row of tiles: a window of 390 gives 334.
  const width = useWindowDimensions().width - 24 - 32;
  // Set while rendering, so React renders again at once; the `!shown` test stops that from
  // looping. Once true it stays true.
  if (!shown && (answer || failed)) setShown(true);
  // Nothing appears until the first answer or failure. Placeholders therefore show only later,
  // when an answer is awaited again, and the post doesn't vanish during a change of period.
  if (!shown) return null;

  const label = periodLabel(period);
  // The period is hidden only when each widget has a fixed window. With no widgets it stays, or
  // the user couldn't leave a period that has no figures.
  const hasPeriod = !widgets.length || widgets.some(({ window }) => window !== 'fixed');
  return (
    <PostFrame glass>
      <View style={feedLayout.spread}>
        <Text accessibilityRole="header" style={feedText.title}>
          Your business
        </Text>
        {hasPeriod && (
          <FeedChip
            label={label}
            spoken={`Period: ${label}. Change period`}
            chevron={picking ? 'chevron-up' : 'chevron-down'}
            onPress={() => setPicking(!picking)}
          />
        )}
      </View>
      {hasPeriod && picking && (
        <PeriodPicker
          period={period}
          onChoose={(next) => {
            // Closes the picker straight away, without waiting for the new figures.
            setPicking(false);
            choose(next);
          }}
        />
      )}
      {failed && (
        <>
          <Text style={feedText.body}>{`Couldn't load ${label.toLowerCase()}. Pull down to retry.`}</Text>
          {/* A browser has no pull. Whatever failed the figures has mostly taken the posts too. */}
          <FeedButton quiet label="Try again" onPress={() => void [WIDGETS, INSIGHT_DECK].map(readAgain)} />
        </>
      )}
      {!failed && !answer && <Placeholders width={width} />}
      {answer && !widgets.length && (
        <Text style={feedText.body}>{`No figures for ${label.toLowerCase()}.`}</Text>
      )}
      {widgets.length > 0 && <Tiles widgets={widgets} width={width} currency={answer?.currency} />}
      {hasPeriod && answer?.period && (
        <Text style={[feedText.muted, styles.window]}>
          {formatWindow(answer.period.from, answer.period.to)}
        </Text>
      )}
    </PostFrame>
  );
}

/**
 * Lays the widgets out in the order given, in rows planned by `planSpans`. All tiles of a row
 * share one height, which also depends on whether a row led by a span of 12 has a series to draw.
 */
function Tiles({
  widgets,
  width,
  currency,
}: {
  widgets: BusinessWidget[];
  width: number;
  currency?: string;
}) {
  // A copy, because `splice` below empties it and must not touch the caller's list.
  const left = [...widgets];
  // Each row takes as many widgets from the front as it has spans: with spans [8, 4] and [4, 4],
  // four widgets split into two and two.
  const rows = planSpans(widgets).map((spans) => ({ spans, tiles: left.splice(0, spans.length) }));
  return (
    <View style={styles.rows}>
      {rows.map(({ spans, tiles }) => (
        <View
          key={tiles[0]?.binding_id}
          style={[styles.row, { height: rowHeight(spans, spans[0] === 12 && tiles.some(hasSeries)) }]}
        >
          {tiles.map((w, at) => {
            const span = spans[at] ?? 4;
            return (
              <Tile
                key={w.binding_id}
                w={w}
                span={span}
                width={tileWidth(span, spans, width, GAP)}
                currency={currency}
              />
            );
          })}
        </View>
      ))}
    </View>
  );
}

/**
 * Stands in for figures on their way, with a fixed pattern of two tiles above three. A screen
 * reader gets it as one element with a single label, not as five empty boxes.
 */
function Placeholders({ width }: { width: number }) {
  return (
    <View accessible accessibilityLabel="Loading your business for the selected period" style={styles.rows}>
      {[
        [8, 4],
        [4, 4, 4],
      ].map((spans) => (
        <View key={spans.length} style={[styles.row, { height: rowHeight(spans, false) }]}>
          {keyed(spans).map(([at, span]) => (
            <View key={at} style={[styles.empty, { width: tileWidth(span, spans, width, GAP) }]} />
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: GAP },
  row: { flexDirection: 'row', gap: GAP },
  empty: { borderRadius: 14, borderWidth: 1, borderStyle: 'dashed', borderColor: feedColors.border },
  window: { textAlign: 'right' },
});
