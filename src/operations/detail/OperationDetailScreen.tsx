/*
 * Shows one work item in full and swaps the whole page for the result once its action is done. The
 * item comes in the route's parameters, `useOperation` holds the action and the state of the
 * reads, and the sections below only display what it returns. Approvals and other work share the
 * page but differ in their facts and in how they can end. The action bar gets the same operation
 * object, so the page and the bar work from one state.
 */
import { useRef } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { onGround } from '@/ui/ink';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { QUIBO_GREEN_BOTTOM } from '@/ui/theme';
import { BandBadge } from '../items/BandBadge';
import { keyOf } from '../items/workItems';
import { MessageCard } from '../MessageCard';
import { ActionBar } from './ActionBar';
import { DeclaredWork } from './DeclaredWork';
import { ApprovalFacts, WorkFacts } from './Facts';
import { ResultView } from './ResultView';
import { useOperation } from './useOperation';
import { Authority, Reasons } from './WorkItemSections';

export function OperationDetailScreen() {
  const item = useRouteParams('OperationDetail')?.item;
  const { top } = useSafeAreaInsets();
  // The key ties the state to the item: if the route gets another item, the detail mounts anew and
  // doesn't carry over a "done" or "failed" from the previous one.
  if (item) return <OperationDetail key={keyOf(item)} item={item} />;
  return (
    <View style={[styles.missing, { paddingTop: top + 24 }]}>
      <Text style={styles.missingText}>No work item was passed to this screen.</Text>
    </View>
  );
}

function OperationDetail({ item }: { item: WorkItem }) {
  const leave = useLeaveScreen();
  const scroll = useRef<ScrollView>(null);
  const operation = useOperation(item);
  // After a failure these flags word the message. If no answer came and the work is over by now,
  // the title is "No answer came" rather than the error, since the action may have gone through,
  // and the text says there is nothing to repeat. If a fresh read shows the work still waiting,
  // the text says that nothing was changed.
  const { state, isApproval, approval, superseded, resolvedByEvidence, knownUnchanged } = operation;
  // Has to stay below the hooks, which React needs to run in the same order at each render.
  if (state.phase === 'done') return <ResultView operation={operation} done={state} />;
  // Two ways to be over: the first can be true only for work that isn't an approval, the second
  // comes from the approval's steps. `DeclaredWork` is told of the first only while no action has
  // failed, so that its success card doesn't stand above a failure message.
  const isOver = resolvedByEvidence || superseded;

  return (
    <FloatingScreen title={item.title} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            ref={scroll}
            {...scrollProps}
            contentContainerStyle={[styles.content, contentInset]}
            // Scrolls to a failure's message, which is at the end of the page and out of sight on a small phone.
            onContentSizeChange={() => state.phase === 'failed' && scroll.current?.scrollToEnd()}
          >
            <View style={styles.band}>
              <BandBadge band={item.band} />
              {item.matched_rule ? <Text style={styles.rule}>· {item.matched_rule}</Text> : null}
            </View>
            {isApproval ? <ApprovalFacts item={item} approval={approval} /> : <WorkFacts item={item} />}
            <Reasons item={item} />
            <Authority item={item} />
            <DeclaredWork item={item} resolved={resolvedByEvidence && state.phase !== 'failed'} />
            {state.phase === 'failed' && (
              <MessageCard
                tone="failure"
                title={isOver && state.isUnheard ? 'No answer came' : state.message}
                text={
                  knownUnchanged
                    ? // The work was read again after the failure, so this is known.
                      'It still waits for you. Nothing was changed. Pull My Work to refresh and retry.'
                    : isOver
                      ? 'By now it no longer waits for you: there is nothing to repeat.'
                      : undefined
                }
              />
            )}
            {superseded && state.phase === 'idle' && (
              <MessageCard
                tone="failure"
                title="This step is no longer pending"
                text="It was decided elsewhere or superseded since your Mission loaded. Go back and refresh."
              />
            )}
          </ScrollView>
          <ActionBar operation={operation} />
        </>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 16 },
  band: { flexDirection: 'row', alignItems: 'center', gap: 6, marginTop: 8 },
  rule: { flex: 1, fontSize: 12, color: onGround.hint },
  missing: { flex: 1, paddingHorizontal: 16, backgroundColor: QUIBO_GREEN_BOTTOM },
  missingText: { fontSize: 14, color: '#FCA5A5' },
});
