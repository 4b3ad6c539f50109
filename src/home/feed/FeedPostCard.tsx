/*
 * Renders one feed item together with its journey as a tall card. The journey supplies what is
 * told, with its raw figures and dates turned into text by `feedJourney`; the item supplies the
 * picture, the time and the identity used for navigation and the social bar. Sections without data
 * are left out, and the document list takes up the spare height, so cards with little content
 * still fill the frame. Pressing the body or the button opens the same story.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { listOf, lookUp, numberOrZero } from '@/app/backend/looseValues';
import { useAppNavigation } from '@/app/navigation/navigation';
import type { IconName } from '@/ui/iconName';
import { feedThemeImage } from '../feedImages';
import { FeedButton, Line } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { AvatarRow } from '../social/AvatarRow';
import { PostSocial } from '../social/PostSocial';
import { LifecycleStepper } from '../threads/LifecycleStepper';
import { DocRow } from './DocRow';
import { type FeedJourney, latestUpdateTexts, nextStepTexts, peopleText, statText } from './feedJourney';
import { PostBody, PostFrame } from './PostFrame';

/**
 * Kinds without an entry, suppliers among them, get the cart icon at the lookup below.
 */
const ICONS: Record<string, IconName> = { sales_order: 'receipt-outline', customer: 'people-outline' };
/**
 * Any other kind, for example a customer, is headed "Activity".
 */
const DOCUMENT_TITLES = { supplier: 'Purchase Orders', sales_order: 'Documents' };
/**
 * Used in rotation by tile position: position 4 gives 4 % 4 = 0 and starts again with the first
 * tint.
 */
const TINTS = ['#5BD6A0', '#7DB2FF', '#7DB2FF', feedColors.textMuted];
/**
 * Sets both how many rows are drawn and what is subtracted for the "more" line, so the two cannot
 * disagree.
 */
const SHOWN_DOCUMENTS = 2;

/** The journey of one record: its figures, stages and documents, and what it waits on. */
export const FeedPostCard = memo(({ item, journey }: { item: InsightDeckItem; journey: FeedJourney }) => {
  const navigation = useAppNavigation();
  const { domain, kind, latest_update: update, next_step: next } = journey;
  // Passed through `listOf` despite its declared type, because the code below reads its length and
  // slices it.
  const people = listOf<string>(journey.people);
  // Shared by the card body and the button under it, so both lead to the same place. The subject's
  // type and id identify the story.
  const open = () =>
    navigation.navigate('ThreadStory', {
      subjectType: item.subject_type,
      subjectId: item.subject_id,
      title: item.title,
    });
  // Figures whose text is empty are filtered out before keys are given, so tints follow the
  // visible tiles without gaps. At most four avatars are drawn, the same limit up to which
  // `peopleText` writes out every name. A supplier's party is not repeated beside the people.
  return (
    <PostFrame tall>
      <PostBody
        spoken={item.title}
        icon={lookUp(ICONS, kind) ?? 'cart-outline'}
        pill={`${domain} journey`}
        at={item.generated_at}
        onPress={open}
      >
        <View style={feedLayout.row}>
          <View style={feedLayout.fill}>
            <Line lines={2} style={feedText.title}>
              {journey.title}
            </Line>
            <Line style={feedText.small}>{journey.subtitle}</Line>
            <Line style={feedText.accent}>{journey.state}</Line>
            <Line lines={2} style={feedText.muted}>
              {journey.description}
            </Line>
          </View>
          <Image source={feedThemeImage(item.category, item.id, item.severity)} style={styles.picture} />
        </View>
        <View style={feedLayout.wrap}>
          {keyed(journey.stats.filter(statText)).map(([at, stat]) => (
            <Stat key={at} tint={TINTS[at % TINTS.length]} stat={stat} />
          ))}
        </View>
        {journey.stages?.length > 0 && <LifecycleStepper counts stages={journey.stages} />}
        <Documents journey={journey} />
        <View style={styles.notes}>
          {update && (
            <Note
              title="Latest Update"
              icon="document-text-outline"
              color="#5BD6A0"
              {...latestUpdateTexts(update)}
            />
          )}
          {next && <Note title="Waiting On" icon="arrow-forward" color="#7DB2FF" {...nextStepTexts(next)} />}
        </View>
        {people.length > 0 && (
          <View style={feedLayout.row}>
            <AvatarRow names={people.slice(0, 4)} size={26} overlap={9} />
            <Line style={[feedText.small, feedLayout.fill]}>{peopleText(people)}</Line>
            <Line style={[feedText.muted, styles.party]}>{kind !== 'supplier' && journey.primary_party}</Line>
          </View>
        )}
      </PostBody>
      <FeedButton icon="albums-outline" arrow label={`View ${domain.toLowerCase()} journey`} onPress={open} />
      <PostSocial item={item} subjectLabel={item.title} />
    </PostFrame>
  );
});

/**
 * The tint colours only the label, coming last in the style list so that it overrides the text
 * style's own colour.
 */
function Stat({ tint, stat }: { tint?: string; stat: FeedJourney['stats'][number] }) {
  return (
    <View style={[feedLayout.panel, styles.tile]}>
      <Line style={[feedText.small, { color: tint }]}>{stat.label}</Line>
      <Line fit style={feedText.strong}>
        {statText(stat)}
      </Line>
    </View>
  );
}

/** Fills the height that the other parts of the card leave. */
function Documents({ journey: { kind, documents, doc_count } }: { journey: FeedJourney }) {
  // Counts from the reported total, not from the length of the list, which may hold fewer. A total
  // of 7 gives 5 and "+5 more"; with 2 or fewer the result is zero or negative and both hints
  // disappear.
  const more = numberOrZero(doc_count) - SHOWN_DOCUMENTS;
  return (
    <View style={styles.documents}>
      <View style={feedLayout.spread}>
        <Line
          style={feedText.strong}
        >{`${lookUp(DOCUMENT_TITLES, kind) ?? 'Activity'} (${numberOrZero(doc_count)})`}</Line>
        <Line style={feedText.accent}>{more > 0 && 'View all →'}</Line>
      </View>
      {documents.slice(0, SHOWN_DOCUMENTS).map((doc) => (
        <DocRow key={doc.doc_id} doc={doc} kind={kind} />
      ))}
      <Line style={feedText.muted}>{more > 0 && `+${more} more — open the journey`}</Line>
    </View>
  );
}

/**
 * The caller spreads in `body` and `foot` from the text helpers, so those helpers must keep
 * returning exactly these two names.
 */
function Note({
  title,
  icon,
  color,
  body,
  foot,
}: {
  /**
   * Both the icon and the title take `color`, which overrides the accent style because it comes
   * later in the list.
   */
  title: string;
  icon: IconName;
  color: string;
  body: string;
  foot: string;
}) {
  return (
    <View style={[feedLayout.panel, styles.tile]}>
      <View style={feedLayout.row}>
        <Ionicons name={icon} size={14} color={color} />
        <Line lines={2} style={[feedText.accent, feedLayout.shrink, { fontSize: 12, color }]}>
          {title}
        </Line>
      </View>
      <Line lines={3} style={feedText.small}>
        {body}
      </Line>
      <Line style={[feedText.muted, styles.foot]}>{foot}</Line>
    </View>
  );
}

/**
 * A tile starts at 40% of the width and grows: two share a row, and a third would need 120%, so it
 * wraps where wrapping is on. The notes' row does not wrap, so a lone note stretches across it.
 * The automatic margin pushes `foot` to the bottom, which lines up the last lines of two notes of
 * unequal length.
 */
const styles = StyleSheet.create({
  picture: { width: 84, height: 88, borderRadius: 14 },
  tile: { flexGrow: 1, flexBasis: '40%', gap: 3, paddingVertical: 8 },
  documents: { flexGrow: 1, gap: 8 },
  notes: { flexDirection: 'row', gap: 8 },
  foot: { marginTop: 'auto' },
  party: { maxWidth: 120 },
});
