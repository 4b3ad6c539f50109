/*
 * Reads the receiving snapshot for the signed-in company and shows it as one searchable list of
 * cards. The snapshot passes through `hubRows`, which applies the search text and adds the section
 * headings, and each resulting row is drawn by `HubCard`. Without a company the read stays off and
 * a plain page says so.
 */
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { useHeaderSearch } from '@/ui/screen/useHeaderSearch';
import { CardList } from '../CardList';
import { NoCompany } from '../NoCompany';
import { Page } from '../Page';
import { HubCard } from './HubCard';
import { fetchReceivingSnapshot, hubRows } from './hubRows';

const SEARCH = 'Search PO, GRN or supplier';

/** The storekeeper's way into receiving and inspection. */
export function ReceivingScreen() {
  // The hooks stand above the early return because React needs the same hooks in the same order on
  // every render. `enabled` therefore holds the read back while there is no company.
  const { companyId = '' } = useAuth();
  const search = useHeaderSearch(SEARCH);
  const snapshot = useRead({
    question: ['receiving', 'entry', companyId],
    read: () => fetchReceivingSnapshot(companyId),
    enabled: !!companyId,
    retries: 2,
  });
  const { data, status } = snapshot;
  if (!companyId)
    return (
      <Page title="Receiving" subtitle="No company selected">
        <NoCompany />
      </Page>
    );

  // Used only while there is no data. Once a snapshot is held, its counts stay in the subtitle
  // even if a later read fails.
  const withoutCounts = status === 'failed' ? 'Counts unavailable' : 'Loading…';
  // The subtitle counts the whole snapshot, while the rows are filtered, so typing a search does
  // not change the counts.
  return (
    <FloatingScreen
      title="Receiving"
      subtitle={data ? `${data.awaiting.length} awaiting · ${data.drafts.length} in progress` : withoutCounts}
      searchField={search.field}
      actions={<FloatingHeaderAction icon="search-outline" label={SEARCH} onPress={search.open} />}
    >
      {(frame) => (
        <CardList
          frame={frame}
          read={snapshot}
          rows={data ? hubRows(data, search.text) : []}
          card={(row) => <HubCard row={row} />}
          loading="Loading receiving queue…"
          failedTitle="Could not load receiving"
        />
      )}
    </FloatingScreen>
  );
}
