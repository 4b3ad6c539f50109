/*
 * Renders a thread of several journeys as one tall card. The item's thread is split once into a
 * main journey, shown with its stages, and further chapters, shown in a line each, with a count of
 * those held back. Recent activity is normalised before it is drawn, and the next action closes
 * the body. The card does not know where it leads: the caller passes `onPress`, while the social
 * bar stays outside the pressable part.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import { Image, StyleSheet, Text, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { lookUp, numberOf } from '@/app/backend/looseValues';
import { formatCurrencyCompact } from '@/ui/amounts/money';
import type { IconName } from '@/ui/iconName';
import { counted, dotted } from '@/ui/words';
import { feedThemeImage } from '../feedImages';
import { Line } from '../feedKit';
import { keyed, moneyOf } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { PostSocial } from '../social/PostSocial';
import { relativeTime } from '../social/relativeTime';
import { activityLabel, splitThreadStory } from '../threads/journeys';
import { LifecycleStepper } from '../threads/LifecycleStepper';
import { normalizeActivity } from '../threads/normalisers';
import type { JourneyThread, ThreadActivity } from '../threads/threadRecords';
import { JourneyChapter } from './JourneyChapter';
import { PostBody, PostFrame } from './PostFrame';

/**
 * Keyed by the thread's anchor type; an unlisted type gets the albums icon.
 */
const ANCHOR_ICONS: Record<string, IconName> = {
  customer: 'people-outline',
  supplier: 'cart-outline',
  product: 'cube-outline',
  situation: 'git-branch-outline',
  domain_sales: 'trending-up-outline',
  domain_product: 'cube-outline',
  domain_procurement: 'cart-outline',
  domain_people: 'people-outline',
  domain_intelligence: 'bulb-outline',
};

/** A thread at a glance: its main journey, the others in a line each, and what happened last. */
export function MultiJourneyCard({ item, onPress }: { item: InsightDeckItem; onPress: () => void }) {
  // The cast checks nothing at run time. Callers must pass an item that has a thread with a
  // `sections` list, or reading its length below throws.
  const thread = item.thread as unknown as JourneyThread;
  // Chapters and the hidden count come from the same call, so the "+N more" line agrees with the
  // lines drawn above it.
  const { primary, chapters, hidden } = splitThreadStory(thread, 3);
  // The reported count is preferred because it can exceed the sections at hand. With `??` a
  // reported 0 is kept; only a missing or unreadable number falls back to the length.
  const journeys = numberOf(thread.section_count) ?? thread.sections.length;
  // The stages are tested with a ternary, since `length && …` would leave a bare 0 inside a
  // `View`, which React Native does not accept outside a `Text`. The state is nested in the
  // label's own `Text`, so both share one line and are cut off together. Chapters are keyed by
  // subject type, which therefore has to differ between them.
  return (
    <PostFrame tall>
      <PostBody
        spoken={`${thread.title}: open story`}
        icon={lookUp(ANCHOR_ICONS, thread.anchor_type) ?? 'albums-outline'}
        pill={thread.anchor_label || thread.anchor_type}
        at={thread.last_at ?? item.generated_at}
        onPress={onPress}
      >
        <View style={styles.picture}>
          <Image
            source={feedThemeImage(item.category, item.id, item.severity)}
            resizeMode="cover"
            style={feedLayout.cover}
          />
          <LinearGradient
            colors={['rgba(7,10,9,0)', 'rgba(7,10,9,0.68)', 'rgba(7,10,9,0.9)']}
            locations={[0, 0.45, 1]}
            style={styles.caption}
          >
            <Line lines={2} style={feedText.headline}>
              {thread.title}
            </Line>
            <Text style={feedText.body}>{journeys === 1 ? '1 journey' : `${journeys} journeys active`}</Text>
          </LinearGradient>
        </View>
        <Line lines={3} style={feedText.body}>
          {thread.narrative}
        </Line>
        {primary && (
          <View style={feedLayout.stack}>
            <Text numberOfLines={1} style={feedText.strong}>
              {primary.label}
              {primary.state ? (
                <Text style={[feedText.small, styles.state]}>{`  ${primary.state}`}</Text>
              ) : null}
            </Text>
            {primary.stages?.length ? <LifecycleStepper stages={primary.stages} /> : null}
          </View>
        )}
        {chapters.length > 0 && (
          <View style={styles.block}>
            {chapters.map((section) => (
              <JourneyChapter key={section.subject_type} section={section} />
            ))}
            <Line style={feedText.muted}>{hidden > 0 && `+${counted(hidden, 'more journey')}`}</Line>
          </View>
        )}
        <LatestActivity rows={normalizeActivity(thread.activity).slice(0, 3)} />
        {thread.next_action && (
          <View accessible accessibilityLabel={thread.next_action.label} style={feedLayout.row}>
            <Ionicons name="arrow-forward-circle-outline" size={18} color={feedColors.accent} />
            <Line style={[feedText.accent, feedLayout.shrink]}>{thread.next_action.label}</Line>
          </View>
        )}
      </PostBody>
      <PostSocial item={item} subjectLabel={thread.title} />
    </PostFrame>
  );
}

/**
 * Gets rows already normalised and cut to three, in the order they came; nothing is sorted here.
 * An empty list draws nothing, so no heading or dividing line is left standing alone.
 */
function LatestActivity({ rows }: { rows: ThreadActivity[] }) {
  if (!rows.length) return null;
  return (
    <View style={styles.block}>
      <Text style={feedText.eyebrow}>LATEST ACTIVITY</Text>
      {keyed(rows).map(([at, row]) => (
        <View key={at} style={feedLayout.spread}>
          <View style={feedLayout.fill}>
            <Line style={[feedText.small, styles.what]}>{activityLabel(row)}</Line>
            <Line style={feedText.muted}>
              {dotted(row.state, moneyOf(row.amount, row.currency, formatCurrencyCompact))}
            </Line>
          </View>
          <Line style={feedText.muted}>{relativeTime(row.at)}</Line>
        </View>
      ))}
    </View>
  );
}

/**
 * The picture absorbs the height the texts leave free in the tall frame, but never falls below
 * 120. Its content is aligned to the bottom, which keeps the caption on the lower edge at any
 * height.
 */
const styles = StyleSheet.create({
  picture: {
    flexGrow: 1,
    minHeight: 120,
    justifyContent: 'flex-end',
    overflow: 'hidden',
    borderRadius: 16,
  },
  // The scrim grows with the title, however low the picture is.
  caption: { padding: 14, paddingTop: 52 },
  state: { fontWeight: '400' },
  block: { gap: 7, paddingTop: 10, borderTopWidth: 1, borderColor: feedColors.border },
  what: { fontWeight: '600', color: feedColors.textPrimary },
});
