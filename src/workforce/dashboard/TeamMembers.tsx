import { StyleSheet, Text, View } from 'react-native';
import { Avatar, SOFT_GREEN } from '@/ui/cards/Avatar';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { Badge, Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { dotted } from '@/ui/words';
import type { WorkerRecord } from '../records';
import { fullName } from '../workers/workers';
import { workforceStyles } from '../workforceStyles';

const SHOWN = 20;
const ACTIVE = { label: 'Active', color: '#059669', backgroundColor: '#D1FAE5' };
const STATUSES: Record<string, typeof ACTIVE> = {
  on_leave: { label: 'On Leave', color: '#D97706', backgroundColor: '#FEF3C7' },
  probation: { label: 'Probation', color: '#3B82F6', backgroundColor: '#DBEAFE' },
  notice_period: { label: 'Notice', color: '#EF4444', backgroundColor: '#FEE2E2' },
  suspended: { label: 'Suspended', color: '#6B7280', backgroundColor: '#F3F4F6' },
  terminated: { label: 'Terminated', color: '#991B1B', backgroundColor: '#FEE2E2' },
};

export const TeamMembers = ({ workers }: { workers: WorkerRecord[] }) => (
  <>
    <SectionHeading title="Team Members">
      <Text style={[workforceStyles.hint, workforceStyles.white]}>{workers.length} workers</Text>
    </SectionHeading>
    <Card style={styles.card}>
      {!workers.length && <Notice icon="people-outline" title="No team members found" />}
      {workers.slice(0, SHOWN).map((worker) => (
        <MemberRow key={worker.id} worker={worker} />
      ))}
      {workers.length > SHOWN && (
        <Text style={[workforceStyles.hint, workforceStyles.centred]}>
          +{workers.length - SHOWN} more workers
        </Text>
      )}
    </Card>
  </>
);

function MemberRow({ worker }: { worker: WorkerRecord }) {
  const { first_name, last_name, employee_code, designation, department, status } = worker;
  return (
    <View style={workforceStyles.row}>
      <Avatar
        name={[first_name, last_name].map((name) => name?.charAt(0)).join(' ')}
        size={40}
        tone={SOFT_GREEN}
      />
      <View style={workforceStyles.fill}>
        <Text style={workforceStyles.title}>{fullName(worker)}</Text>
        <Text style={workforceStyles.hint}>{dotted(employee_code, designation?.name)}</Text>
        {department?.name ? <Text style={workforceStyles.hint}>{department.name}</Text> : null}
      </View>
      <Badge {...(STATUSES[status] ?? ACTIVE)} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14 },
});
