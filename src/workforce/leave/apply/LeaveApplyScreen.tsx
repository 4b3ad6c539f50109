import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Segments } from '@/ui/fields/Segments';
import { Interrupted } from '@/ui/notices/Interrupted';
import { Notice } from '@/ui/notices/Notice';
import { FiguresFailed, ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { Band } from '../../Band';
import { NoWorker } from '../../workers/NoWorker';
import { useMyWorker } from '../../workers/useMyWorker';
import { workforceStyles } from '../../workforceStyles';
import { getBalancesAhead, getLatestRequests, getLeaveTypes } from '../leave';
import { LeaveForm } from './LeaveForm';
import { balanceFigure, balanceSummaries } from './leaveRules';
import { RequestCard } from './RequestCard';
import { SubmittedCard } from './SubmittedCard';
import { useLeaveForm } from './useLeaveForm';

const TABS = [
  { label: 'Apply Leave', value: 'apply' },
  { label: 'My Requests', value: 'history' },
];

export function LeaveApplyScreen() {
  const leave = useLeaveScreen();
  const isFocused = useIsFocused();
  const me = useMyWorker();
  const { companyId, workerId } = me;
  const [tab, setTab] = useState('apply');
  const logAs = 'Error loading leave data:';
  const types = useRead({
    question: ['workforce', 'leave types', companyId],
    read: () => getLeaveTypes(companyId),
    enabled: !!companyId,
    logAs,
  });
  const balances = useRead({
    question: ['workforce', 'leave', 'balances', companyId, workerId],
    read: () => getBalancesAhead(workerId ?? ''),
    enabled: !!workerId,
    logAs,
  });
  const requests = useRead({
    question: ['workforce', 'leave', 'latest', companyId, workerId],
    read: () => getLatestRequests(companyId, workerId ?? ''),
    enabled: !!workerId,
    logAs,
  });
  const thisYear = new Date().getFullYear();
  const current = balances.data?.filter(({ year }) => year === thisYear) ?? [];
  const summaries = types.data && balanceSummaries(types.data, current);
  const form = useLeaveForm(me, balances.data);
  // A tab that has nothing to show tells of the failure itself.
  const shown = tab === 'apply' ? types : requests;
  const typeOf = ({ leave_type_id }: { leave_type_id: string }) =>
    types.data?.find(({ id }) => id === leave_type_id);

  return (
    <FloatingScreen title="Leave Request" subtitle="Apply for time off" onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <ScrollView {...scrollProps} keyboardShouldPersistTaps="handled" contentContainerStyle={contentInset}>
          {shown.data && (
            <>
              <FiguresFailed read={balances} />
              {me.failed && <Interrupted error={me.error} stale={false} onRetry={() => void me.refresh()} />}
            </>
          )}
          <View style={workforceStyles.page}>
            {(types.status === 'loading' || !!summaries?.length) && (
              <Band style={styles.band}>
                <ScrollView
                  horizontal
                  showsHorizontalScrollIndicator={false}
                  contentContainerStyle={[workforceStyles.row, styles.balances]}
                >
                  {summaries?.map((summary) => {
                    const { days, word } = balanceFigure(summary);
                    return (
                      <View key={summary.leave_type_id} style={styles.balance}>
                        <Text style={[workforceStyles.small, workforceStyles.white]}>
                          {typeOf(summary)?.name ?? 'Leave'}
                        </Text>
                        <Text style={[workforceStyles.figure, workforceStyles.white]}>
                          {balances.data ? days : '–'}
                        </Text>
                        <Text style={[workforceStyles.hint, workforceStyles.white]}>{word}</Text>
                      </View>
                    );
                  })}
                </ScrollView>
              </Band>
            )}
            <Segments options={TABS} selected={tab} onSelect={setTab} />
            {tab === 'apply' ? (
              <LeaveForm form={form} types={types} />
            ) : workerId ? (
              <ReadView read={requests} failedTitle="Couldn't load your requests">
                {(rows) =>
                  rows.length ? (
                    rows.map((row) => <RequestCard key={row.id} request={row} type={typeOf(row)} />)
                  ) : (
                    <Notice icon="calendar-outline" title="No leave requests yet" />
                  )
                }
              </ReadView>
            ) : (
              <NoWorker me={me} />
            )}
          </View>
          {form.submitted && isFocused && (
            <SubmittedCard
              request={form.submitted}
              type={typeOf(form.submitted)}
              onClose={form.dismiss}
              onRequests={() => {
                form.dismiss();
                setTab('history');
              }}
            />
          )}
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

const styles = StyleSheet.create({
  band: { minHeight: 96, padding: 0 },
  balances: { padding: 8 },
  balance: {
    minWidth: 104,
    alignItems: 'center',
    padding: 8,
    borderRadius: 12,
    backgroundColor: 'rgba(0,0,0,0.16)',
  },
});
