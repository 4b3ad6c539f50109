/*
 * Tells the user what an action did, whether the Mission has caught up, and which approval can
 * follow. The operation is still live here: the reads started after the action go on, so the
 * Mission note and the next approval can change while the page is open. The outcome itself is
 * fixed and comes in as `done`. Going on replaces this screen, and the other button leaves it.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StackActions } from '@react-navigation/native';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Section } from '@/ui/cards/Panel';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import { BUTTON_ROOM } from '@/ui/screen/floatingButton';
import { QUIBO_GREEN_BOTTOM } from '@/ui/theme';
import type { Done, Operation } from './useOperation';
import { Line } from './WorkItemSections';

const GREEN = '#15803D';
const AMBER = '#B45309';

/**
 * The order of the tests matters. While a read is under way, the list may still be the one from
 * before the action, so it proves nothing yet. Only when no read is running, data is there and the
 * item is gone from it does the note turn green.
 */
function missionNote({ mission, stillInMission }: Operation) {
  if (mission.reading) return { text: 'Updating your Mission…', color: AMBER };
  // Missing data needs its own test: `stillInMission` is false for a list that was never loaded,
  // which would otherwise pass for "Removed".
  if (stillInMission || !mission.data)
    return { text: 'Your Mission has not refreshed yet — pull My Work to refresh', color: AMBER };
  return { text: 'Removed from your Mission', color: GREEN };
}

/** What an action has done, and the way to the next approval. */
export function ResultView({ operation, done }: { operation: Operation; done: Done }) {
  const { item, nextApproval } = operation;
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const { top, bottom } = useSafeAreaInsets();
  // Rejecting gets the red cross; approving and completing both get the green tick.
  const rejected = done.action === 'reject';
  const { text, color } = missionNote(operation);
  // Replaces this screen instead of adding one, so going back from the next approval doesn't lead
  // to the finished one.
  const openNext = () => {
    // After the first press this screen has lost the focus, so a quick second press does nothing
    // instead of replacing again.
    if (navigation.isFocused())
      navigation.dispatch(StackActions.replace('OperationDetail', { item: nextApproval }));
  };

  return (
    <ScrollView
      style={styles.screen}
      contentContainerStyle={[styles.content, { paddingTop: top + 24, paddingBottom: bottom + BUTTON_ROOM }]}
    >
      <View style={[styles.icon, { backgroundColor: rejected ? '#DC2626' : '#16A34A' }]}>
        <Ionicons name={rejected ? 'close' : 'checkmark'} size={40} color="#FFFFFF" />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {done.message}
      </Text>
      <Text numberOfLines={2} style={styles.item}>
        {item.title}
      </Text>
      <Section>
        <Line>
          {done.action === 'complete'
            ? 'Follow-up record stamped completed with the time'
            : 'Recorded in the approval history under your name'}
        </Line>
        {done.workflowComplete && <Line>Workflow complete — no further levels</Line>}
        <Text style={[styles.mission, { color }]}>{text}</Text>
      </Section>
      {nextApproval && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`Next: ${nextApproval.title}`}
          onPress={openNext}
          style={styles.next}
        >
          <Text numberOfLines={2} style={styles.nextText}>
            Next: {nextApproval.title}
          </Text>
          <Ionicons name="arrow-forward" size={18} color="#FFFFFF" />
        </Pressable>
      )}
      <Button title="Back to My Work" variant="ghost" onPress={leave} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: QUIBO_GREEN_BOTTOM },
  content: { flexGrow: 1, justifyContent: 'center', gap: 14, paddingHorizontal: 24 },
  icon: {
    alignSelf: 'center',
    width: 76,
    height: 76,
    borderRadius: 38,
    alignItems: 'center',
    justifyContent: 'center',
  },
  title: { fontSize: 20, fontWeight: '700', textAlign: 'center', color: onGround.text },
  item: { fontSize: 14, textAlign: 'center', color: onGround.hint },
  mission: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  next: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 16,
    borderRadius: 14,
    backgroundColor: GREEN,
  },
  nextText: { flex: 1, fontSize: 15, fontWeight: '600', color: '#FFFFFF' },
});
