import { StyleSheet, Text, View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { Fact } from '@/ui/cards/Fact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Button } from '@/ui/kit';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import { formatPattern } from '@/ui/time/datePattern';
import { formatFullDate } from '@/ui/time/dates';
import { useSingleRun } from '@/ui/useSingleRun';
import { AlreadyDecided } from '../decisions';
import type { ComplianceAlertRecord } from '../records';
import { Sheet } from '../Sheet';
import { fullName } from '../workers/workers';
import { workforceStyles } from '../workforceStyles';
import { categoryLook, priorityLook, statusLook, timeLeft } from './alertRules';
import { acknowledgeAlert, resolveAlert } from './alerts';

const STEPS = {
  acknowledge: { move: acknowledgeAlert, done: 'acknowledged', doing: 'acknowledging' },
  resolve: { move: resolveAlert, done: 'resolved', doing: 'resolving' },
};

const instant = (time: string | null) => time && formatPattern(time, 'MMM d, yyyy h:mm a');

export function AlertSheet({ alert, onClose }: { alert: ComplianceAlertRecord; onClose: () => void }) {
  const { status, alert_category, due_date, worker } = alert;
  const priority = priorityLook(alert);
  const left = timeLeft(alert, tenantToday());

  const [act, busy] = useSingleRun(async (step: keyof typeof STEPS) => {
    const { move, done, doing } = STEPS[step];
    try {
      await move(alert.id);
      showAlert('Success', `Alert ${done} successfully`);
    } catch (error) {
      console.error(`Error ${doing} alert:`, error);
      const isSettled = error instanceof AlreadyDecided;
      const refusal = isSettled ? error.message : `Failed to ${step} alert`;
      tellFailure(error, 'Error', refusal);
      if (!isSettled) return;
    }
    onClose();
    void readAgain(['workforce', 'alerts']);
  });
  const resolve = async () => {
    if (await confirm('Resolve Alert', 'Are you sure you want to mark this alert as resolved?', 'Resolve'))
      await act('resolve');
  };

  return (
    <Sheet title="Alert Details" onClose={onClose}>
      <View style={workforceStyles.wrap}>
        <LookBadge look={priority} label={`${priority.label} Priority`} />
        <Badge {...statusLook(alert)} />
        {alert_category ? <LookBadge look={categoryLook(alert_category, alert_category)} /> : null}
      </View>
      <Text style={[workforceStyles.title, styles.title]}>{alert.title}</Text>
      {alert.description ? <Text style={workforceStyles.body}>{alert.description}</Text> : null}
      <Fact
        icon="feather:calendar"
        label="Due Date"
        value={due_date && formatFullDate(due_date)}
        note={left?.long}
        noteColor={left?.color}
      />
      <Fact
        icon="feather:user"
        label="Worker"
        value={worker && fullName(worker)}
        note={worker?.employee_code}
      />
      <Fact icon="feather:clock" label="Created" value={instant(alert.created_at)} />
      <Fact icon="feather:check" label="Acknowledged" value={instant(alert.acknowledged_at)} />
      <Fact icon="feather:check-circle" label="Resolved" value={instant(alert.resolved_at)} />
      {status !== 'resolved' && (
        <View style={workforceStyles.wrap}>
          {status === 'pending' && (
            <Button
              title="Acknowledge"
              icon="feather:check"
              loading={busy}
              onPress={() => act('acknowledge')}
              style={styles.acknowledge}
            />
          )}
          <Button
            title="Resolve"
            icon="feather:check-circle"
            loading={busy}
            onPress={resolve}
            style={styles.resolve}
          />
        </View>
      )}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 20 },
  acknowledge: { ...workforceStyles.sharing, backgroundColor: '#3B82F6' },
  resolve: { ...workforceStyles.sharing, backgroundColor: '#059669' },
});
