/*
 * Shows one session, found by the id in the route, with its tabs and the two sheets that change
 * it. The id is checked first, then WithEmployee supplies the employee, and then Session reads the
 * data through useSessionDetail. Until there is a session to show, NoSession explains why. After
 * that the selected tab picks the content, while the sheets for linking and transferring lie
 * beside the scrolling part and open by name.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Badge } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { NotReady, OutOfDate, ReadView } from '@/ui/read/ReadView';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { theme } from '@/ui/theme';
import { JourneyMarks } from '../journey/JourneyMarks';
import { JourneyTab } from '../journey/JourneyTab';
import { dateText, getStatusConfig, timeText } from '../sessions/wording';
import { type Employee, WithEmployee } from '../WithEmployee';
import { DetailTabs } from './DetailTabs';
import { Enquiries } from './Enquiries';
import { Overview } from './Overview';
import { LinkSheet, TransferSheet } from './sheets';
import { type Detail, useSessionDetail } from './useSessionDetail';

const TITLE = 'Session Detail';

/** One showroom session: who served whom, what was looked at, and what came of it. */
export function SessionDetailScreen() {
  const sessionId = useRouteParams('SessionDetail')?.sessionId;
  const leave = useLeaveScreen();
  // The route may come without parameters. This check follows both hooks, since hooks must run in
  // the same order on every render.
  if (!sessionId)
    return (
      <NoticeScreen title={TITLE} onBack={leave}>
        <Notice icon="alert-circle-outline" title="Session not found" />
      </NoticeScreen>
    );
  // With the key, another session starts without what was open on this one, such as a sheet.
  return (
    <WithEmployee title={TITLE} onBack={leave}>
      {(employee) => <Session key={sessionId} employee={employee} sessionId={sessionId} />}
    </WithEmployee>
  );
}

function Session({ employee, sessionId }: { employee: Employee; sessionId: string }) {
  const leave = useLeaveScreen();
  const detail = useSessionDetail(employee, sessionId);
  const { read, session, tab, journey } = detail;
  // Holds the name of the open sheet, so the two can't be open at once.
  const [sheet, show] = useState<'link' | 'transfer' | null>(null);
  // Carries a result from one sheet to the other: TransferSheet reports the id and LinkSheet
  // receives it. It is undefined until a transfer has been made, and goes back to that when
  // another session is opened.
  const [successorId, setSuccessor] = useState<string>();

  // The test is on the session and not on the status of the read: as long as a session is at hand
  // the screen stays, and OutOfDate receives the read to report on it.
  if (!session)
    return (
      <NoticeScreen
        title={TITLE}
        subtitle={read.status === 'loading' ? 'Loading...' : undefined}
        onBack={leave}
      >
        <NoSession read={read} />
      </NoticeScreen>
    );

  // Both sheets stay mounted and are merely shown or hidden, so what they hold survives closing.
  const sheetProps = (name: typeof sheet) => ({
    companyId: employee.companyId,
    session,
    visible: sheet === name,
    // A sheet may close only itself. If the link sheet reports its hiding after the transfer sheet
    // has opened, the current name is "transfer" and stays.
    onHide: () => show((now) => (now === name ? null : now)),
  });
  // Tabs other than the overview and the products are left to JourneyTab. The marks on the
  // customer's card appear once the journey has loaded, and pressing them can change the tab
  // through setTab.
  return (
    <FloatingScreen
      title={session.session_number}
      subtitle={`${dateText(session.started_at)} · ${timeText(session.started_at)}`}
      onBack={leave}
    >
      {(frame) => (
        <>
          <RefreshScroll {...frame} onRefresh={detail.refresh}>
            <OutOfDate read={read} />
            <Badge {...getStatusConfig(session.status)} style={styles.status} />
            <DetailTabs detail={detail} />
            {tab === 'overview' ? (
              <Overview
                session={session}
                marks={journey.data && <JourneyMarks journey={journey.data} onOpen={detail.setTab} />}
                onLink={() => show('link')}
                onTransfer={() => show('transfer')}
              />
            ) : tab === 'products' ? (
              <ReadView read={detail.enquiries}>
                {(enquiries) => <Enquiries enquiries={enquiries} />}
              </ReadView>
            ) : (
              <JourneyTab tab={tab} session={session} journey={journey} fullHistory={detail.fullHistory} />
            )}
          </RefreshScroll>
          <LinkSheet {...sheetProps('link')} successorId={successorId} />
          <TransferSheet {...sheetProps('transfer')} onTransferred={setSuccessor} />
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * Called only without a session, so the order of the cases tells the reasons apart. A read that
 * isn't ready is still loading or has failed; one that is ready with data means that the session
 * exists but is withheld from this employee; one that is ready without data found nothing, and can
 * be tried again.
 */
function NoSession({ read }: Pick<Detail, 'read'>) {
  if (read.status !== 'ready') return <NotReady read={read} failedTitle="Failed to load session details" />;
  if (read.data) return <Notice icon="lock-closed-outline" title="You don't have access to this session" />;
  return (
    <Notice icon="alert-circle-outline" title="Session not found" actionLabel="Retry" onAction={read.retry} />
  );
}

const styles = StyleSheet.create({
  status: { marginHorizontal: theme.spacing.md, marginTop: theme.spacing.xxs },
});
