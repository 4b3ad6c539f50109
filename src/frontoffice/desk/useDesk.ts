/*
 * Gathers the state behind the reception's three tabs into one object, which the screen, its
 * header and its menus share. The hooks for the team, the queue, the visit log and the visit form
 * run here, above the tabs, and so outlive a change of tab. Reloading joins them: it resets the
 * department and refreshes the departments and the sessions together.
 */
import { useState } from 'react';
import { useSingleRun } from '@/ui/useSingleRun';
import { useAssignment } from '../assign/useAssignment';
import { useTeam } from '../assign/useTeam';
import { useQueue } from '../queue/useQueue';
import { useSessionsChanged } from '../sessions/useSessionsChanged';
import { useVisitForm } from '../visits/useVisitForm';
import { useVisitLog } from '../visits/useVisitLog';
import type { Employee } from '../WithEmployee';

type Tab = 'assign' | 'queue' | 'visits';
type Popup = 'departments' | 'statuses' | 'sessionDay' | 'visitDay';

/** The state of all three tabs: each keeps its own while another is shown. */
export function useDesk(employee: Employee) {
  const [tab, setTab] = useState<Tab>('queue');
  const [popup, show] = useState<Popup | null>(null);
  const [searching, setSearching] = useState(false);
  const team = useTeam(employee.companyId);
  const queue = useQueue(employee);
  // The second argument tells the log whether its tab is on show.
  const log = useVisitLog(employee.companyId, tab === 'visits');
  const visitForm = useVisitForm(employee);

  const sessionsChanged = useSessionsChanged();
  // The promise settles after both refreshes, and the screen shows its loading notice in place of
  // the tab while reloading is true. The department choice is dropped first.
  const [loadInitialData, reloading] = useSingleRun(() => {
    team.choose(undefined);
    return Promise.all([team.departments.refresh({ quiet: true }), sessionsChanged()]);
  });
  // An assignment receives the same reload that the tabs use for their refresh.
  const assigning = useAssignment(employee, loadInitialData);

  // The search text is emptied on opening as well as on closing, so no hidden text goes on
  // narrowing the queue once the field is gone.
  const toggleSearch = () => {
    setSearching(!searching);
    queue.narrow({ search: '' });
  };

  return {
    tab,
    setTab,
    popup,
    show,
    searching,
    toggleSearch,
    team,
    queue,
    log,
    visitForm,
    assigning,
    loadInitialData,
    loading: team.opening || reloading,
  };
}

export type Desk = ReturnType<typeof useDesk>;
