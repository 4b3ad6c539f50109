import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { FilterChips } from '@/ui/list/FilterChips';
import { ReadList } from '@/ui/list/ReadList';
import { Notice } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { formatPattern } from '@/ui/time/datePattern';
import { capitalised } from '@/ui/words';
import type { ComplianceAlertRecord } from '../records';
import { workforceStyles } from '../workforceStyles';
import { AlertCard } from './AlertCard';
import { AlertSheet } from './AlertSheet';
import { countAlerts, isOverdue, sortAlerts } from './alertRules';
import { getComplianceAlerts } from './alerts';
import { SummaryCards } from './SummaryCards';

const FILTERS = ['all', 'pending', 'acknowledged', 'overdue', 'escalated', 'resolved'].map((key) => ({
  key,
  label: key === 'acknowledged' ? 'Ack.' : capitalised(key),
  background: '#DC2626',
}));

export function ComplianceAlertsScreen() {
  const leave = useLeaveScreen();
  const { companyId = '' } = useAuth();
  const [filter, setFilter] = useState('all');
  const [selected, setSelected] = useState<ComplianceAlertRecord | null>(null);
  const alerts = useRead({
    question: ['workforce', 'alerts', companyId, filter],
    read: async () => {
      if (filter !== 'overdue')
        return getComplianceAlerts(companyId, filter === 'all' ? {} : { status: filter });
      return (await getComplianceAlerts(companyId)).filter((alert) => isOverdue(alert, tenantToday()));
    },
    enabled: !!companyId,
    logAs: 'Error loading compliance alerts:',
  });
  const { data } = alerts;
  const rows = useMemo(() => sortAlerts(data ?? []), [data]);
  const none =
    filter === 'all' ? 'All compliance items are up to date.' : `No ${filter} alerts at this time.`;

  return (
    <FloatingScreen
      title="Compliance Alerts"
      subtitle={data ? formatPattern(new Date(), 'EEEE, MMM d') : 'Document & Regulatory Tracking'}
      onBack={leave}
      actions={data && <FloatingHeaderAction icon="refresh-outline" label="Refresh" onPress={alerts.retry} />}
    >
      {(frame) => (
        <>
          <ReadList
            frame={frame}
            read={alerts}
            head={
              <>
                <SummaryCards
                  counts={data && countAlerts(data, tenantToday())}
                  filter={filter}
                  onFilter={setFilter}
                />
                <FilterChips chips={FILTERS} selected={filter} onSelect={setFilter} />
              </>
            }
            data={rows}
            renderItem={({ item }) => (
              <View style={workforceStyles.listed}>
                <AlertCard alert={item} onPress={() => setSelected(item)} />
              </View>
            )}
            empty={<Notice icon="shield-checkmark-outline" title="No Alerts Found" message={none} />}
            loading="Loading alerts..."
            failedTitle="Couldn't load alerts"
          />
          {selected && (
            <AlertSheet
              key={selected.id}
              alert={selected}
              onClose={() => setSelected((open) => (open?.id === selected.id ? null : open))}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}
