import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { cleanSearchText } from '@/app/backend/searchText';
import { showAlert } from '@/ui/asking/alerts';
import { useSearch } from '@/ui/read/useSearch';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useSingleRun } from '@/ui/useSingleRun';
import { dotted } from '@/ui/words';
import { Matches } from '../Matches';
import { linkCustomer, transferSession } from '../sessions/sessionChanges';
import { useSessionsChanged } from '../sessions/useSessionsChanged';
import { useCustomerSearch } from '../useCustomerSearch';
import { PickSheet } from './PickSheet';
import { findTransferCandidates, type SessionDetail, type TransferCandidate } from './sessionDetail';

interface SheetProps {
  companyId: string;
  session: SessionDetail;
  visible: boolean;
  onHide: () => void;
}

interface LinkSheetProps extends SheetProps {
  /** The session in which a colleague goes on with this one's visitor. */
  successorId?: string;
}

export function LinkSheet({ companyId, session, successorId, ...sheet }: LinkSheetProps) {
  const sessionsChanged = useSessionsChanged();
  const [text, setText] = useState('');
  const matches = useCustomerSearch(companyId, text, { columns: ['name', 'phone', 'code'], limit: 10 });
  const [link, linking] = useSingleRun(async ({ id }: { id: string }) => {
    try {
      await linkCustomer([session.id, ...(successorId ? [successorId] : [])], id);
    } catch (error) {
      void sessionsChanged();
      return tellFailure(error, 'Error', messageOf(error, 'Failed to link customer'));
    }
    void sessionsChanged();
    showAlert('Success', 'Customer linked to session');
    setText('');
    sheet.onHide();
  });

  return (
    <PickSheet
      {...sheet}
      title="Link Customer"
      placeholder="Search by name, phone, or code..."
      text={text}
      onType={setText}
      searching={matches.search.searching}
      doing={linking && 'Linking customer...'}
    >
      <Matches
        {...matches}
        maxHeight={360}
        disabled={linking}
        describe={({ phone, code }) => dotted(phone || 'No phone', code)}
        onPick={link}
      />
    </PickSheet>
  );
}

interface TransferSheetProps extends SheetProps {
  onTransferred: (successorId?: string) => void;
}

export function TransferSheet({ companyId, session, onTransferred, ...sheet }: TransferSheetProps) {
  const sessionsChanged = useSessionsChanged();
  const [text, setText] = useState('');
  const wanted = cleanSearchText(text);
  const search = useSearch({
    question: ['workers', 'candidates', companyId, session.salesman_worker_id],
    text: wanted,
    minLength: 2,
    search: (clean) => findTransferCandidates(companyId, clean, session.salesman_worker_id),
  });
  const [transfer, transferring] = useSingleRun(async (candidate: TransferCandidate) => {
    let successorId: string | undefined;
    try {
      successorId = await transferSession(companyId, session, candidate);
    } catch (error) {
      void sessionsChanged();
      return tellFailure(error, 'Error', messageOf(error, 'Failed to transfer session'));
    }
    void sessionsChanged();
    onTransferred(successorId);
    showAlert('Success', 'Session transferred successfully');
    setText('');
    sheet.onHide();
  });

  return (
    <PickSheet
      {...sheet}
      title="Transfer Session"
      placeholder="Search salesperson by name or code..."
      text={text}
      onType={setText}
      searching={search.searching}
      doing={transferring && 'Transferring session...'}
    >
      <Matches
        search={search}
        none={wanted.length >= 2 && 'No salespeople found'}
        maxHeight={360}
        disabled={transferring}
        describe={({ employee_code, designation }) => dotted(employee_code || 'No code', designation)}
        onPick={transfer}
      />
    </PickSheet>
  );
}
