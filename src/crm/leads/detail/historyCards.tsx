import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { TextLink } from '@/ui/buttons/TextLink';
import { IconTile } from '@/ui/cards/IconTile';
import type { IconName } from '@/ui/iconName';
import { dayAndMonth } from '@/ui/time/dates';
import { dotted } from '@/ui/words';
import { Card, common, NOT_LOADING } from '../../cards';
import { DatedLines } from '../../DatedLines';
import { FC } from '../../form/palette';
import { formatFollowupWhen, pretty } from '../../overview/formats';
import type { ActivityRecord, FollowupRecord } from '../../records';

const ICONS: Readonly<Record<string, IconName>> = {
  call: 'call',
  meeting: 'people',
  email: 'mail',
  visit: 'location',
};

export function ActivityCard({ activities, onLog }: { activities: ActivityRecord[]; onLog: () => void }) {
  return (
    <History
      title="Activity"
      link={<TextLink title="Log activity" onPress={onLog} />}
      none="Nothing logged yet."
    >
      {activities.map(
        ({
          id,
          activity_type: type,
          subject,
          outcome,
          duration_minutes: minutes,
          completed_at,
          created_at,
        }) => (
          <Entry
            key={id}
            icon={ICONS[type] ?? 'document-text'}
            subject={subject}
            line={dotted(pretty(type), pretty(outcome), minutes && `${minutes}m`)}
            when={dayAndMonth(new Date(completed_at ?? created_at))}
          />
        ),
      )}
    </History>
  );
}

export function FollowupsCard({
  followups,
  onViewAll,
}: {
  followups: FollowupRecord[];
  onViewAll: () => void;
}) {
  return (
    <History
      title="Follow-ups"
      link={<TextLink title="View all" onPress={onViewAll} />}
      none="Nothing scheduled for this lead."
    >
      {followups.map(({ id, subject, status, scheduled_date, scheduled_time }) => {
        const { label, overdue } = formatFollowupWhen(scheduled_date, scheduled_time);
        return (
          <Entry
            key={id}
            icon="calendar"
            subject={subject}
            line={pretty(status)}
            when={label}
            late={overdue && status === 'pending'}
          />
        );
      })}
    </History>
  );
}

function History({
  title,
  link,
  none,
  children,
}: {
  title: string;
  link: ReactNode;
  none: string;
  children: ReactNode[];
}) {
  return (
    <Card>
      <View style={common.row}>
        <Text style={[common.title, common.fill]}>{title}</Text>
        {link}
      </View>
      {children.length ? children : <Text style={common.body}>{`${none} ${NOT_LOADING}`}</Text>}
    </Card>
  );
}

function Entry({
  icon,
  subject,
  line,
  when,
  late,
}: {
  icon: IconName;
  subject: string;
  line: string;
  when: string;
  late?: boolean;
}) {
  return (
    <View style={common.row}>
      <IconTile round icon={icon} color={FC.green} background={FC.greenSoft} size={34} />
      <DatedLines when={when} late={late}>
        <Text style={common.strong}>{subject}</Text>
        <Text style={common.small}>{line}</Text>
      </DatedLines>
    </View>
  );
}
