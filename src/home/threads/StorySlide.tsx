/*
 * Draws one record as a slide, from its state and main amount down to its owner and social counts.
 * Panels appear only where the story has something for them, so a sparse record gives a short
 * slide. The currency of the main amount is handed down to lines that carry none. Nothing is
 * fetched or changed here: the buttons open a phone or mail link or ask the parent to show the
 * comments.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Image, StyleSheet, Text, View } from 'react-native';
import { numberOf, numberOrZero } from '@/app/backend/looseValues';
import { mailLink, phoneLink } from '@/platform/links/contactLinks';
import { openLink } from '@/platform/links/openLink';
import { IconButton } from '@/ui/buttons/IconButton';
import { Avatar } from '@/ui/cards/Avatar';
import { dotted } from '@/ui/words';
import { Line } from '../feedKit';
import { itemsText, keyed, longDate, moneyOf } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { Heart, SocialMark } from '../social/SocialMark';
import { LifecycleStepper } from './LifecycleStepper';
import { AmountCard, Entry, FactsPanel, Panel, Slide } from './slideParts';
import { docKindName, splitFacts, storyTitle } from './storyTexts';
import type { JourneyStory, StoryLine, StoryParty } from './threadRecords';

interface StorySlideProps {
  story: JourneyStory;
  /**
   * Takes no argument, since the parent has already bound it to this story.
   */
  onOpenComments: () => void;
}

/** One record, with all that the service tells of it. */
export function StorySlide({ story, onOpenComments }: StorySlideProps) {
  // `party`, `notes` and `owner` are tested with `? … : null` in the markup. With `&&`, an empty
  // text would itself become a child of the view, and React Native accepts text only inside a
  // Text.
  const { party, stages, items, sections, timeline, notes, owner_name: owner } = story;
  // The headline fills the large amount card, and the others go to the facts panel.
  const { headline, others } = splitFacts(story.facts);
  // Undefined when there is no headline. Item totals use it as it is, while a section row uses it
  // only when it has no currency of its own.
  const currency = headline?.currency;
  // The service's count can exceed the lines it sent: a count of 12 with 5 lines gives "ITEMS
  // (12)" and "+7 more lines". Without a usable count the number of lines stands in, and then no
  // remainder shows. `??` keeps a count of 0, which `||` would replace.
  const lineCount = numberOf(story.items_count) ?? items.length;
  return (
    <Slide eyebrow={dotted(story.chapter_label, docKindName(story))} title={storyTitle(story)}>
      <Line style={feedText.accent}>{story.state}</Line>
      {headline && (
        <AmountCard
          amount={moneyOf(headline.amount, currency)}
          caption={dotted(headline.label, itemsText(story.items_count))}
        />
      )}
      {party?.name ? <Party party={party} /> : null}
      {stages.length > 0 && (
        <Panel>
          <LifecycleStepper stages={stages} />
        </Panel>
      )}
      <FactsPanel facts={others} />
      {items.length > 0 && (
        <Panel heading={`ITEMS (${lineCount})`}>
          {keyed(items).map(([at, line]) => (
            <ItemLine key={at} line={line} currency={currency} />
          ))}
          <Line style={feedText.muted}>
            {lineCount > items.length && `+${lineCount - items.length} more lines`}
          </Line>
        </Panel>
      )}
      {keyed(sections).map(([at, { title, rows }]) => (
        <Panel key={at} heading={`${(title ?? '').toUpperCase()} (${rows.length})`}>
          {keyed(rows).map(([place, row]) => (
            <Entry
              key={place}
              label={row.label ?? title}
              detail={dotted(longDate(row.at), row.value)}
              amount={moneyOf(row.amount, row.currency || currency)}
            />
          ))}
        </Panel>
      ))}
      {timeline.length > 0 && (
        <Panel heading="ACTIVITY">
          {keyed(timeline).map(([place, { label, at, actor }]) => (
            <Entry
              key={place}
              lead={<View style={styles.dot} />}
              label={label}
              detail={dotted(longDate(at), actor) || 'Unattributed'}
            />
          ))}
        </Panel>
      )}
      {notes ? (
        <Panel heading="NOTES">
          <Text style={feedText.body}>{notes}</Text>
        </Panel>
      ) : null}
      {owner ? (
        <Entry
          lead={<Avatar name={owner} size={30} />}
          label={owner}
          detail={`Owns this ${docKindName(story).toLowerCase()}`}
        />
      ) : null}
      <ThreadSocialFooter story={story} onOpenComments={onOpenComments} />
    </Slide>
  );
}

/**
 * City and country are joined on their own first, so a party with only a city gets no stray comma.
 * Each button needs its own contact detail, so a party with a phone number but no email address
 * shows just the call button.
 */
function Party({
  party: { name, code, city, country, contact_person, phone, email },
}: {
  party: StoryParty;
}) {
  return (
    <Panel>
      <Entry
        lead={<Ionicons name="business-outline" size={22} color={feedColors.accent} />}
        label={name}
        detail={dotted(code, [city, country].filter(Boolean).join(', '), contact_person)}
      >
        {phone ? (
          <IconButton
            look="veiled"
            icon="call-outline"
            label="Call"
            onPress={() => openLink('Call', phoneLink(phone))}
          />
        ) : null}
        {email ? (
          <IconButton
            look="veiled"
            icon="mail-outline"
            label="Email"
            onPress={() => openLink('Email', mailLink(email))}
          />
        ) : null}
      </Entry>
    </Panel>
  );
}

/**
 * The currency comes from the story, since the total of a line is shown without one of its own. A
 * line without a picture gets a box icon in the same frame, which keeps the labels aligned.
 */
function ItemLine({ line, currency }: { line: StoryLine; currency?: string | null }) {
  // Null means that there is no usable number, and it is compared explicitly so that a 0 still
  // shows, as in "0 received". The trim below serves a missing unit: 3 with "pcs" gives "3 pcs",
  // and without a unit just "3".
  const [quantity, received] = [numberOf(line.quantity), numberOf(line.received_quantity)];
  return (
    <Entry
      lead={
        <View style={styles.picture}>
          {line.image_url ? (
            <Image source={{ uri: line.image_url }} resizeMethod="resize" style={feedLayout.cover} />
          ) : (
            <Ionicons name="cube-outline" size={18} color={feedColors.textMuted} />
          )}
        </View>
      }
      label={line.description ?? '—'}
      detail={dotted(
        line.sku,
        quantity !== null && `${quantity} ${line.unit ?? ''}`.trim(),
        received !== null && `${received} received`,
      )}
      amount={moneyOf(line.line_total, currency)}
    />
  );
}

/**
 * The heart gets no press handler, so it only shows the state here, unlike the one in the feed's
 * bar. Comments are hidden only by an explicit false: a story without social data keeps the
 * button, because undefined isn't false.
 */
function ThreadSocialFooter({ story: { social }, onOpenComments }: StorySlideProps) {
  // With no followers the line below stays empty, so "0 following" never appears.
  const followers = numberOrZero(social?.follower_count);
  return (
    <View style={feedLayout.row}>
      <Heart on={social?.i_appreciated} count={social?.appreciate_count} />
      {social?.comments_allowed !== false && (
        <SocialMark
          label="Comments"
          icon="chatbubble-outline"
          count={social?.comment_count}
          onPress={onOpenComments}
        />
      )}
      <Line style={[feedText.muted, styles.following]}>{followers > 0 && `${followers} following`}</Line>
    </View>
  );
}

/**
 * The hidden overflow of `picture` clips an image to the rounded corners. The automatic left
 * margin of `following` pushes that text to the right end of the row.
 */
const styles = StyleSheet.create({
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: feedColors.accent },
  picture: {
    width: 38,
    height: 38,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: 8,
    backgroundColor: feedColors.elevated,
  },
  following: { marginLeft: 'auto' },
});
