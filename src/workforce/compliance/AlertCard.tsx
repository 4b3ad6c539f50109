import { Text, View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { IconFact } from '@/ui/cards/IconFact';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Card } from '@/ui/kit';
import { formatPattern } from '@/ui/time/datePattern';
import type { ComplianceAlertRecord } from '../records';
import { fullName } from '../workers/workers';
import { workforceStyles } from '../workforceStyles';
import { categoryLook, priorityLook, statusLook, timeLeft } from './alertRules';

export function AlertCard({ alert, onPress }: { alert: ComplianceAlertRecord; onPress: () => void }) {
  const { title, description, worker, due_date } = alert;
  const priority = priorityLook(alert);
  const left = timeLeft(alert, tenantToday());
  return (
    <Card
      onPress={onPress}
      style={[workforceStyles.stack, { borderLeftWidth: 4, borderLeftColor: priority.color }]}
    >
      <View style={workforceStyles.spread}>
        <LookBadge look={categoryLook(alert.alert_category)} />
        <Badge {...statusLook(alert)} />
      </View>
      <Text numberOfLines={2} style={workforceStyles.title}>
        {title}
      </Text>
      {description ? (
        <Text numberOfLines={2} style={workforceStyles.hint}>
          {description}
        </Text>
      ) : null}
      {worker && (
        <IconFact icon="feather:user">{`${fullName(worker)}${worker.employee_code ? ` (${worker.employee_code})` : ''}`}</IconFact>
      )}
      <View style={[workforceStyles.spread, workforceStyles.wrap]}>
        <IconFact icon={`feather:${priority.icon}`} color={priority.color}>
          {priority.label}
        </IconFact>
        {due_date ? (
          <IconFact icon="feather:calendar" color={left?.band}>
            {formatPattern(due_date, 'MMM d, yyyy') + (left ? ` · ${left.short}` : '')}
          </IconFact>
        ) : null}
      </View>
    </Card>
  );
}
