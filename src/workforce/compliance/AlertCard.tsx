import Feather from '@expo/vector-icons/Feather';
import { Text, View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { FeatherName } from '@/ui/iconName';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { look } from '../pieces/look';
import type { ComplianceAlertRecord } from '../records';
import { fullName } from '../workers/workers';
import { categoryLook, priorityLook, statusLook, timeLeft } from './alertRules';

export function AlertCard({ alert, onPress }: { alert: ComplianceAlertRecord; onPress: () => void }) {
  const { title, description, worker, due_date } = alert;
  const priority = priorityLook(alert);
  const left = timeLeft(alert, tenantToday());
  return (
    <Card onPress={onPress} style={[look.stack, { borderLeftWidth: 4, borderLeftColor: priority.color }]}>
      <View style={look.spread}>
        <LookBadge look={categoryLook(alert.alert_category)} />
        <Badge {...statusLook(alert)} />
      </View>
      <Text numberOfLines={2} style={look.title}>
        {title}
      </Text>
      {description ? (
        <Text numberOfLines={2} style={look.hint}>
          {description}
        </Text>
      ) : null}
      {worker && (
        <Line
          icon="user"
          label={`${fullName(worker)}${worker.employee_code ? ` (${worker.employee_code})` : ''}`}
        />
      )}
      <View style={[look.spread, look.wrap]}>
        <Line {...priority} />
        {due_date ? (
          <Line
            icon="calendar"
            color={left?.band}
            label={formatPattern(due_date, 'MMM d, yyyy') + (left ? ` · ${left.short}` : '')}
          />
        ) : null}
      </View>
    </Card>
  );
}

const Line = ({
  icon,
  label,
  color = theme.colors.text.secondary,
}: {
  icon: FeatherName;
  label: string;
  color?: string;
}) => (
  <View style={look.row}>
    <Feather name={icon} size={14} color={color} />
    <Text style={[look.hint, { color }]}>{label}</Text>
  </View>
);
