/*
 * Shows the logged visits as a scrolling list under a bar with the chosen day, a calendar button
 * and a button to log another. The visits and the day come in through `log`, and both buttons only
 * call back to the parent, so the tab holds no state. While there is no data the list's empty slot
 * shows the state of the read; once data has arrived, the same slot says that there are no visits.
 */
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { IconButton } from '@/ui/buttons/IconButton';
import { onGround } from '@/ui/ink';
import { Badge, Button, Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { theme } from '@/ui/theme';
import { formatPattern } from '@/ui/time/datePattern';
import { dotted } from '@/ui/words';
import { common } from '../commonStyles';
import type { TabProps } from '../desk/tabProps';
import { dateText } from '../sessions/wording';
import { purposeLook } from './purposes';
import type { VisitLog } from './useVisitLog';
import type { VisitEntry } from './visitLog';

interface VisitsTabProps extends TabProps {
  /**
   * Only `visits` and `day` are used here. Choosing another day goes through `onCalendar`.
   */
  log: VisitLog;
  onCalendar: () => void;
  onLogVisit: () => void;
}

/**
 * A null `day` means all days and leaves the calendar button without its dot. The number in the
 * title counts the loaded rows, which `loadVisits` limits to fifty, and is left out until there is
 * data.
 */
export function VisitsTab({ frame, tabRow, log: { visits, day }, onCalendar, onLogVisit }: VisitsTabProps) {
  return (
    <FlatList
      {...frame.scrollProps}
      contentContainerStyle={frame.contentInset}
      data={visits.data}
      renderItem={({ item }) => <VisitRow visit={item} />}
      ListHeaderComponent={
        <View style={common.head}>
          {tabRow}
          <View style={styles.bar}>
            <Text accessibilityRole="header" style={styles.title}>
              {day ? `Visits — ${dateText(day)}` : 'All Visits'}
              {visits.data ? ` (${visits.data.length})` : ''}
            </Text>
            <IconButton
              small
              icon="calendar-outline"
              label="Choose day"
              color={onGround.text}
              dot={!!day}
              onPress={onCalendar}
            />
            <Button title="Log Visit" size="sm" icon="add" onPress={onLogVisit} />
          </View>
          <OutOfDate flush read={visits} />
        </View>
      }
      ListEmptyComponent={
        visits.data ? (
          <Notice icon="people-outline" title="No visits logged yet" />
        ) : (
          <NotReady read={visits} failedTitle="Couldn't load visits" />
        )
      }
    />
  );
}

function VisitRow({
  visit: { customer, session, logger, purpose, notes, visit_date },
}: {
  /**
   * `customer`, `session` and `logger` can each be null, so the row has to do without any of them.
   */
  visit: VisitEntry;
}) {
  // The badge's background is this colour with two more hex digits for opacity: '#3B82F6' becomes
  // '#3B82F620', about 13 percent. That works only with six-digit colours.
  const { label, color } = purposeLook(purpose);
  return (
    <Card style={common.card}>
      <View style={common.spread}>
        <Text style={common.name}>{customer?.name ?? 'Unknown'}</Text>
        <Badge label={label} color={color} backgroundColor={`${color}20`} />
      </View>
      <Text style={common.detail}>{dotted(customer?.phone, customer?.code)}</Text>
      {notes ? (
        <Text numberOfLines={2} style={[common.detail, common.italic]}>
          {notes}
        </Text>
      ) : null}
      <View style={common.wrap}>
        <Text style={common.small}>{formatPattern(visit_date.slice(0, 10), 'dd MMM')}</Text>
        {session && <Text style={common.small}>Session: {session.session_number}</Text>}
        {logger?.name ? <Text style={common.small}>By: {logger.name}</Text> : null}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.sm },
  title: {
    flex: 1,
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: onGround.text,
  },
});
