import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { TextLink } from '@/ui/buttons/TextLink';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { onGround } from '@/ui/ink';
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
  const hero = grouped && mission.data?.priority_item;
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
        <Pressable accessibilityRole="button" onPress={onReload} style={styles.banner}>
          <Ionicons name="cloud-offline-outline" size={18} color="#92400E" />
          <Text style={styles.bannerText}>
            Refresh failed — showing your last loaded queue. Pull to retry.
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 12, paddingTop: 12, paddingBottom: 8 },
  back: { alignSelf: 'flex-start' },
  title: { marginTop: 6, paddingHorizontal: 4, fontSize: 22, fontWeight: '700', color: onGround.text },
  note: { paddingHorizontal: 4, fontSize: 12, color: onGround.hint },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 12,
    backgroundColor: '#FEF3C7',
  },
  bannerText: { flex: 1, fontSize: 13, color: '#92400E' },
});
