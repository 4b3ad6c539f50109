/*
 * Works out the header's subtitle and buttons from the desk's state. It is a plain function
 * without hooks, so the early returns are allowed, and FrontOffice spreads its result over the
 * screen's props on each render. The buttons change nothing themselves: they name a popup through
 * show or switch the search through toggleSearch.
 */
import { HeaderAction, type HeaderContent } from '@/ui/screen/FloatingHeader';
import { QueueSearch } from '../queue/QueueSearch';
import type { Desk } from './useDesk';

/** What the header holds beside its title, tab by tab. */
export function deskHeader({
  tab,
  loading,
  show,
  team,
  queue,
  log,
  searching,
  toggleSearch,
}: Desk): Partial<HeaderContent> {
  // With an empty object the header is left with the title that FrontOffice gives it.
  if (loading) return {};
  // The subtitle falls back to "All Depts" when no department is chosen, when the list hasn't
  // loaded, and when the chosen id isn't in it.
  if (tab === 'assign')
    return {
      subtitle: team.departments.data?.find(({ id }) => id === team.departmentId)?.name ?? 'All Depts',
      actions: (
        <HeaderAction icon="people-outline" label="Filter department" onPress={() => show('departments')} />
      ),
    };
  if (tab === 'visits')
    return {
      actions: (
        <HeaderAction
          icon="calendar-outline"
          label="Calendar"
          badge={!!log.day}
          onPress={() => show('visitDay')}
        />
      ),
    };

  // From here on the tab is the queue. An open search matters here alone, so the other tabs keep
  // their usual header during it.
  const { status, day } = queue.filter;
  // The same button opens and closes the search, which is why it appears in both results below.
  const search = (
    <HeaderAction icon={searching ? 'close' : 'search-outline'} label="Search" onPress={toggleSearch} />
  );
  // Beside all three buttons the field would be too narrow to read on a phone.
  if (searching) return { replace: <QueueSearch queue={queue} />, actions: search };
  return {
    subtitle: queue.statusLabel(status),
    actions: (
      <>
        <HeaderAction
          icon="calendar-outline"
          label="Calendar"
          badge={!!day}
          onPress={() => show('sessionDay')}
        />
        {search}
        <HeaderAction
          icon="filter-outline"
          label="Filter sessions"
          badge={status !== 'all'}
          onPress={() => show('statuses')}
        />
      </>
    ),
  };
}
