/*
 * Opens the journal behind a ledger line and holds what is shown of it: nothing yet, the journal,
 * or an error message. `open` shows the empty state at once and fills it when the fetch ends.
 * `open` and `close` share a counter that marks the newest call.
 */
import { useCallback, useRef, useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useAuth } from '@/app/signin/useAuth';
import { fetchJournalDetail, type JournalDetail } from './ledgerEntries';

export interface ShownJournal {
  journal?: JournalDetail;
  error?: string;
}

/** The journal behind a ledger line. Answers for one that was closed in the meantime are dropped. */
export function useJournal() {
  const { companyId } = useAuth();
  const [isOpen, setOpen] = useState(false);
  const [shown, setShown] = useState<ShownJournal>({});
  const latest = useRef(0);

  const open = useCallback(
    async (journalId: string) => {
      if (!companyId) return;
      latest.current += 1;
      const mine = latest.current;
      setShown({});
      setOpen(true);
      const answer = await fetchJournalDetail(companyId, journalId).then(
        (journal) => ({ journal }),
        (error) => ({ error: messageOf(error, 'Failed to load journal') }),
      );
      // If journal B was opened while A was loading, A holds 1 and the counter 2, so A's late
      // answer can't replace B's.
      if (mine === latest.current) setShown(answer);
    },
    [companyId],
  );
  const close = () => {
    latest.current += 1;
    setOpen(false);
  };
  return { isOpen, shown, open, close };
}
