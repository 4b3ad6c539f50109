/*
 * Draws the row of social buttons under a feed post and, at its right end, some of the record's
 * followers. Likes and saves go through toggleReaction, which changes the cached deck, so the new
 * state comes back through `item` and isn't held here. Opening the comments is left to the parent.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { numberOrZero } from '@/app/backend/looseValues';
import { useAppSelector } from '@/app/store';
import { shareText } from '@/platform/links/share';
import { useSingleRun } from '@/ui/useSingleRun';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { AvatarRow } from './AvatarRow';
import { toggleReaction } from './reactions';
import { Heart, SocialMark } from './SocialMark';

export function FeedSocialBar({
  item,
  onOpenComments,
}: {
  item: InsightDeckItem;
  onOpenComments: () => void;
}) {
  const account = useAppSelector((state) => state.auth.user?.id ?? '');
  // The like and the save share this one runner; the kind is chosen at the press.
  const [toggle] = useSingleRun((kind: 'appreciate' | 'save') => toggleReaction(account, item, kind));
  const { social, title, narrative } = item;
  // Stays below the hooks, because React needs the same hooks to run on each render, also for a
  // post that gets no bar.
  if (!social || !item.subject_type || !item.subject_id) return null;

  // The trim drops the line break that is left when there is no narrative. A rejected share is
  // ignored and shows no message.
  const share = () => shareText({ title, message: `${title}\n${narrative ?? ''}`.trim() }).catch(() => {});
  const followers = numberOrZero(social.follower_count);
  // May be something other than a list, hence the array check below. With 12 followers and 3
  // names, the row shows three avatars and "+9".
  const names = social.follower_names;
  return (
    <View style={[feedLayout.row, styles.bar]}>
      <Heart on={social.i_appreciated} count={social.appreciate_count} onPress={() => toggle('appreciate')} />
      {social.comments_allowed !== false && (
        <SocialMark
          label="Comments"
          icon="chatbubble-outline"
          count={social.comment_count}
          onPress={onOpenComments}
        />
      )}
      <SocialMark label="Share" icon="paper-plane-outline" onPress={share} />
      <SocialMark
        label="Save"
        on={!!social.i_saved}
        icon={social.i_saved ? 'bookmark' : 'bookmark-outline'}
        color={social.i_saved ? feedColors.accent : undefined}
        onPress={() => toggle('save')}
      />
      {followers > 0 && Array.isArray(names) && (
        <View style={[feedLayout.row, styles.followers]}>
          <AvatarRow names={names.slice(0, 3)} size={20} overlap={8} />
          {followers > names.length && <Text style={feedText.muted}>{`+${followers - names.length}`}</Text>}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { paddingTop: 8, marginBottom: -6, borderTopWidth: 1, borderColor: feedColors.border },
  followers: { marginLeft: 'auto' },
});
