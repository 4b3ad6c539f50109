/*
 * Stacks the optional parts above the queue's rows: the hero card, a heading or the way back from
 * a group, the search tally and a warning about a failed refresh. Each part is decided from the
 * queue's own state, and nothing is stored here. Taps either change the queue's group or go to the
 * caller through onOpen and onReload.
 */
import { StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { TextLink } from '@/ui/buttons/TextLink';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { onGround } from '@/ui/ink';
import { Banner } from '@/ui/notices/Banner';
import { HeroCard } from './HeroCard';
import type { WorkQueue } from './useWorkQueue';

interface QueueHeadProps {
  queue: WorkQueue;
  onOpen: (item: WorkItem) => void;
  onReload: () => void;
}

/** What stands above the queue's rows. */
export function QueueHead({ queue, onOpen, onReload }: QueueHeadProps) {
  const { mission, grouped, group, search, shown, scope, rows } = queue;
  // The hero shows only in the grouped view. If the queue is not grouped or the mission has no
  // priority item, the value is falsy and no card is drawn.
  const hero = grouped && mission.data?.priority_item;
  // The tally compares what the search left with the scope it searched, as in "3 shown · filtered
  // from 12". The warning needs rows beneath it; when there are none, the list's empty state
  // reports the failure instead.
  return (
    <View style={styles.head}>
      {hero && <HeroCard item={hero} onPress={() => onOpen(hero)} />}
      {grouped && rows.length > 0 && <SectionHeading capitals title="YOUR WORKFLOWS" />}
      {group && (
        <View>
          <TextLink
            icon="chevron-back"
            title="All workflows"
            label="Back to all workflows"
            color={onGround.accent}
            style={styles.back}
            onPress={() => queue.selectGroup(null)}
          />
          <Text accessibilityRole="header" numberOfLines={1} style={styles.title}>
            {group.label}
          </Text>
        </View>
      )}
      {search && mission.data ? (
        <Text style={styles.note}>
          {shown.length} shown · filtered from {scope.length}
        </Text>
      ) : null}
      {mission.failed && rows.length > 0 && (
        <Banner
          tone="warning"
          icon="cloud-offline-outline"
          text="Refresh failed — showing your last loaded queue. Pull to retry."
          onPress={onReload}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 12, paddingTop: 12, paddingBottom: 8 },
  back: { alignSelf: 'flex-start' },
  title: { marginTop: 6, paddingHorizontal: 4, fontSize: 22, fontWeight: '700', color: onGround.text },
  note: { paddingHorizontal: 4, fontSize: 12, color: onGround.hint },
});
