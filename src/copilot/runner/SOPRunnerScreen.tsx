/*
 * Shows the guide named by the route's params, before its start and through the run. The runner
 * hook holds the state, and whether it has an execution decides between the start card and the
 * run. The page scrolls back to the top when the run ends or a sync needs attention.
 */
import { useRoute } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { GuideParams } from '@/app/navigation/openInApp';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { type Runner, useSOPRunnerMobile } from '../procedures/useSOPRunnerMobile';
import { SyncBanner } from './Banner';
import { RunView } from './RunView';
import { StartCard } from './StartCard';

/** A guided procedure. The key starts it afresh when the assistant, which floats above, opens another guide on the same screen. */
export function SOPRunnerScreen() {
  const params = useRoute().params as GuideParams;
  return <Guide key={`${params.sopKey} ${params.subjectType} ${params.subjectId}`} {...params} />;
}

function Guide(params: GuideParams) {
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  const runner = useSOPRunnerMobile({ companyId, ...params });
  const { execution, step, syncState } = runner;

  // Scrolls up to the banners that tell of the end, or of a refused step.
  const page = useRef<ScrollView>(null);
  // The execution is asked for too, so that a guide not yet begun does not count as ended.
  const hasEnded = !!execution && !step;
  const hasNews = hasEnded || syncState === 'attention';
  // Depends on the combined flag, so it scrolls when news arrives and not on each render. If the
  // run ends while attention still holds, the flag stays true and the page does not scroll again.
  useEffect(() => {
    if (hasNews) page.current?.scrollTo({ y: 0 });
  }, [hasNews]);

  return (
    <FloatingScreen title={params.subjectLabel || runner.sop.data?.title || 'Guided task'} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <ScrollView
          ref={page}
          {...scrollProps}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={contentInset}
        >
          <View style={styles.content}>
            {execution ? <RunView execution={execution} runner={runner} /> : <BeforeStart {...runner} />}
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

/**
 * Only a strict null means that no guide exists; data that is merely absent, as after a failed
 * load, must not be told that way. The conditions are independent, so a guide already at hand
 * keeps its card when the read is not ready.
 */
function BeforeStart(runner: Runner) {
  const { sop } = runner;
  return (
    <>
      <SyncBanner {...runner} />
      {sop.status !== 'ready' && <NotReady read={sop} failedTitle="Couldn't load the guide" />}
      {sop.data === null && <Notice icon="clipboard-outline" title="No published guide for this task." />}
      {sop.data && <StartCard sop={sop.data} runner={runner} />}
    </>
  );
}

const styles = StyleSheet.create({ content: { gap: 10, padding: 16 } });
