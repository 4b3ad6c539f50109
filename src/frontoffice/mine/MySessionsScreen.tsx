import { useState } from 'react';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { PagedList } from '@/ui/list/PagedList';
import { Loading, Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { HeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { counted } from '@/ui/words';
import { DayRangePicker } from '../calendar/dayRange';
import type { Employee } from '../WithEmployee';
import { FilterBar, StatusMenu } from './filters';
import { MySessionCard } from './MySessionCard';
import { type MySessions, useMySessions } from './useMySessions';

const TITLE = 'My Sessions';
const FAILED = "Couldn't load sessions";

/** The employee's own sessions, of which a completed one can be taken up again. */
export function MySessionsScreen() {
  const { user, companyId } = useAuth();
  const leave = useLeaveScreen();
  if (user && companyId) return <OwnSessions companyId={companyId} userId={user.id} />;
  const message = user
    ? 'No company loaded for your account — sign out and back in.'
    : 'Not signed in — sign out and back in to reload your account.';
  return (
    <NoticeScreen title={TITLE} onBack={leave}>
      <Notice icon="alert-circle-outline" title={FAILED} message={message} />
    </NoticeScreen>
  );
}

function OwnSessions(employee: Employee) {
  const leave = useLeaveScreen();
  const mine = useMySessions(employee);
  const { status, range } = mine;
  const [datesShown, showDates] = useState(false);
  const [menuOpen, openMenu] = useState(false);

  return (
    <FloatingScreen
      title={TITLE}
      subtitle={summaryOf(mine)}
      onBack={leave}
      actions={
        <>
          <HeaderAction
            icon="calendar-outline"
            label="Filter by date"
            badge={range.isSet}
            onPress={() => showDates(!datesShown)}
          />
          <HeaderAction
            icon="funnel-outline"
            label="Filter by status"
            badge={status !== 'all'}
            onPress={() => openMenu(true)}
          />
        </>
      }
    >
      {({ scrollProps, contentInset }) => (
        <>
          <PagedList
            {...scrollProps}
            contentContainerStyle={contentInset}
            list={mine.list}
            renderItem={({ item }) => <MySessionCard companyId={employee.companyId} session={item} />}
            ListHeaderComponent={
              <FilterBar
                mine={mine}
                datesShown={datesShown}
                onStatus={() => openMenu(true)}
                onDates={() => showDates(true)}
              />
            }
            loading={<Loading label="Loading sessions..." />}
            failedTitle={FAILED}
            empty={
              <Notice
                icon="time-outline"
                title="No Sessions"
                message={status === 'all' ? "You don't have any sessions yet" : `No ${status} sessions found`}
              />
            }
          />
          <StatusMenu
            mine={mine}
            visible={menuOpen}
            top={contentInset.paddingTop}
            onClose={() => openMenu(false)}
          />
          <DayRangePicker range={range} />
        </>
      )}
    </FloatingScreen>
  );
}

function summaryOf({ count }: MySessions) {
  const [all, active] = [count('all'), count('active')];
  if (all === undefined) return ' ';
  return `${counted(all, 'session')}${active ? ` · ${active} active` : ''}`;
}
