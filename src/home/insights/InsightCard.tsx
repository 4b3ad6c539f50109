/*
 * Draws one insight as a story card: a picture under a dark gradient, badges for severity and
 * category, the title, the narrative and then the evidence. The deck goes to StoryCard, and
 * everything else passes unchanged to InsightEvidence, which also takes care of the buttons.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { Image, StyleSheet, Text, View } from 'react-native';
import { IconTile } from '@/ui/cards/IconTile';
import { StoryCard } from '@/ui/story/StoryCard';
import type { StoryDeck } from '@/ui/story/useStoryDeck';
import { feedThemeImage } from '../feedImages';
import { Line } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { InsightEvidence, type InsightEvidenceProps } from './InsightEvidence';
import { bandChipLabel, bandStyle, categoryIcon, categoryLabel } from './insightLabels';

/**
 * Collecting the remaining props in one object means that a new prop of InsightEvidence needs no
 * change here.
 */
export function InsightCard({ deck, ...evidence }: InsightEvidenceProps & { deck: StoryDeck }) {
  // The narrative may be missing and is split at its line breaks. "A\n\nB" gives three entries, of
  // which the empty middle one draws nothing, so blank lines add no extra gap.
  const { id, category, severity, title, narrative } = evidence.card;
  const { fg, bg } = bandStyle(severity);
  // The gradient follows the image so that it lies on top of it. It darkens quickly over the upper
  // 30 percent, from 0.55 to 0.88, and keeps the text below readable on a bright picture.
  return (
    <StoryCard
      deck={deck}
      background={
        <>
          <Image
            source={feedThemeImage(category, id, severity)}
            resizeMode="cover"
            style={feedLayout.cover}
          />
          <LinearGradient
            colors={['rgba(4,22,16,0.55)', 'rgba(4,22,16,0.88)', 'rgba(4,22,16,0.94)']}
            locations={[0, 0.3, 1]}
            style={StyleSheet.absoluteFill}
          />
        </>
      }
    >
      <View style={feedLayout.row}>
        <IconTile
          round
          icon={categoryIcon(category)}
          size={46}
          color={evidence.accent}
          background={feedColors.border}
        />
        <View style={styles.badges}>
          <Line style={[styles.chip, { color: fg, backgroundColor: bg }]}>
            {bandChipLabel(severity).toUpperCase()}
          </Line>
          <Text style={[feedText.eyebrow, styles.light]}>{categoryLabel(category).toUpperCase()}</Text>
        </View>
      </View>
      <Text accessibilityRole="header" style={feedText.headline}>
        {title}
      </Text>
      <View style={styles.lines}>
        {keyed((narrative ?? '').split('\n')).map(([at, line]) => (
          <Line key={at} lines={0} style={[styles.narrative, styles.light]}>
            {line}
          </Line>
        ))}
      </View>
      <InsightEvidence {...evidence} />
    </StoryCard>
  );
}

/**
 * The entry light sets only a colour and has to stand last in a style array to replace the muted
 * one of the eyebrow.
 */
const styles = StyleSheet.create({
  badges: { alignItems: 'flex-start', gap: 5 },
  chip: {
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 9,
    fontSize: 10,
    fontWeight: '800',
    letterSpacing: 0.6,
  },
  // Further apart than the lines of a paragraph, so that a list whose entries wrap still reads as one.
  lines: { gap: 9 },
  narrative: { fontSize: 15, lineHeight: 21 },
  light: { color: '#DCE7E2' },
});
