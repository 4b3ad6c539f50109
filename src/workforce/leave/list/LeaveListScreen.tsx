/*
 * Shows the user's own leave applications and, to those who may approve, the pending ones of
 * colleagues. Two separate reads feed the one list, and the selected tab picks between them; the
 * status chips then narrow the rows already loaded without a new read. Approving goes straight to
 * `useLeaveDecision`, which asks for confirmation, while rejecting first opens a sheet for the
 * reason. Both reads share a key prefix with the refresh here and with the reread after a
 * decision, so either action renews both lists.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { canApproveInScreen } from '@/app/access/permissions';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAppSelector } from '@/app/store';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { readAgain } from '@/ui/read/readAgain';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useSingleRun } from '@/ui/useSingleRun';
import { capitalised } from '@/ui/words';
import { NoWorker } from '../../workers/NoWorker';
import { useMyWorker } from '../../workers/useMyWorker';
import { workforceStyles } from '../../workforceStyles';
import { getLeaveApplications } from '../leave';
import { LeaveCard } from './LeaveCard';
import { type LeaveTab, LeaveTabs } from './LeaveTabs';
import { RejectSheet } from './RejectSheet';
import { useLeaveDecision } from './useLeaveDecision';

/**
 * There is no chip for cancelled applications, so they appear only under "all".
 */
const FILTERS = ['all', 'pending', 'approved', 'rejected'].map((key) => ({ key, label: capitalised(key) }));
const logAs = 'Error loading leaves:';

export function LeaveListScreen() {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const mayApprove = useAppSelector((state) =>
    canApproveInScreen('leavelist', state.navigationConfig.screenPermissions),
  );
  const me = useMyWorker();
  const { companyId, workerId } = me;
  const [tab, setTab] = useState<LeaveTab>('my_leaves');
  const [filter, setFilter] = useState('all');
  // The ID of the application whose reject sheet is open, or null. It is also the sheet's key, so
  // another application starts with an empty reason. When a rejection settles, it is cleared only
  // if it still holds that same ID; a late answer therefore cannot close a sheet opened since for
  // another application.
  const [rejecting, setRejecting] = useState<string | null>(null);
  const { isBusy, approve, reject } = useLeaveDecision();

  const mine = useRead({
    question: ['workforce', 'leave', 'mine', companyId, workerId],
    // The empty string only satisfies the type: `enabled` holds the read back until there is a
    // worker ID.
    read: () => getLeaveApplications(companyId, { workerId: workerId ?? '' }),
    enabled: !!workerId,
    logAs,
  });
  // The approver's own applications are left out of this list, so it waits for the worker profile.
  const isKnown = !me.isLoading && !me.failed;
  const waiting = useRead({
    question: ['workforce', 'leave', 'waiting', companyId, workerId],
    // An approver without a worker profile has a null `workerId`, which equals no `worker_id`, so
    // nothing is filtered out for them.
    read: async () =>
      (await getLeaveApplications(companyId, { status: 'pending' })).filter(
        ({ worker_id }) => worker_id !== workerId,
      ),
    enabled: mayApprove && isKnown && !!companyId,
    logAs,
  });

  // The permission is checked again beside the tab, so if it is withdrawn while approvals are
  // open, the screen falls back to the user's own list.
  const deciding = mayApprove && tab === 'approvals';
  const list = deciding ? waiting : mine;
  // The two lists need different things. One's own needs a worker ID, whereas approvals need only
  // a finished, successful profile read, even if it found no worker.
  const lacksWorker = deciding ? !isKnown : !workerId;
  const noWorker = lacksWorker && <NoWorker me={me} />;
  const [refresh, refreshing] = useSingleRun(() => readAgain(['workforce']));
  const none = (
    <Notice
      icon="calendar-clear-outline"
      title="No leave applications"
      message={deciding ? 'No pending approvals' : 'Tap + to apply for leave'}
    />
  );
  const add = (
    <FloatingHeaderAction
      icon="add"
      label="Apply for leave"
      onPress={() => navigation.navigate('LeaveApply')}
    />
  );

  return (
    <FloatingScreen title="Leave Management" onBack={leave} actions={add}>
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={list}
            refreshing={refreshing}
            onRefresh={refresh}
            head={
              <>
                {mayApprove && <LeaveTabs tab={tab} waiting={waiting.data?.length ?? 0} onTab={setTab} />}
                <FilterChips chips={FILTERS} selected={filter} onSelect={setFilter} />
              </>
            }
            data={list.data?.filter(({ status }) => filter === 'all' || status === filter) ?? []}
            renderItem={({ item: application }) => {
              const { id } = application;
              const decision = {
                busy: isBusy(id),
                onApprove: () => approve(id),
                onReject: () => setRejecting(id),
              };
              return (
                <View style={workforceStyles.listed}>
                  <LeaveCard application={application} decision={deciding ? decision : undefined} />
                </View>
              );
            }}
            empty={noWorker || none}
            notReady={noWorker}
            failedTitle="Couldn't load leave applications"
          />
          {rejecting && (
            <RejectSheet
              key={rejecting}
              busy={isBusy(rejecting)}
              onClose={() => setRejecting(null)}
              onConfirm={(reason) =>
                reject(rejecting, reason, () => setRejecting((open) => (open === rejecting ? null : open)))
              }
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}
