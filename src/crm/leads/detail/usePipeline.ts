import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import { changeRecord } from '../../changeRecord';
import type { LeadRecord, LeadStatus } from '../../records';
import { convertLeadToCustomer } from '../conversion';
import { updateLead, updateLeadStatus } from '../leads';

type Move = 'stage' | 'lose' | 'convert';

/** The three ways in which a lead moves. One runs at a time; `onMoved` shows its result before the lead is read again. */
export function usePipeline(lead: LeadRecord, onMoved: (changes: Partial<LeadRecord>) => void) {
  const navigation = useAppNavigation();
  const { id, company_id: companyId, name } = lead;
  const { user } = useAuth();
  const ownerId = useAccess().dataScope('customers') === 'own' ? user?.id : undefined;
  const [last, setLast] = useState<Move>();
  const [run, busy] = useSingleRun((move: Move, work: () => Promise<void>) => {
    setLast(move);
    return work();
  });

  const setStage = (status: LeadStatus) =>
    run('stage', async () => {
      const move = () => updateLeadStatus(id, status, companyId);
      if (await changeRecord('Could not update status', move)) onMoved({ status });
    });

  const markLost = (reason: string) =>
    run('lose', async () => {
      const changes = { status: 'lost' as const, rejection_reason: reason.trim() };
      const lose = () => updateLead(id, changes, companyId);
      if (await changeRecord('Could not mark lost', lose)) onMoved(changes);
    });

  const convert = async () => {
    const question = `This creates a customer record for ${name} and closes the lead as converted. It cannot be undone from here.`;
    if (!(await confirm('Convert to customer?', question, 'Convert'))) return;
    await run('convert', async () => {
      const toCustomer = () => convertLeadToCustomer({ companyId, lead, ownerId });
      const saved = await changeRecord('Could not convert', toCustomer);
      if (!saved) return;
      onMoved({ status: 'converted' });
      void readAgain(['customers']);
      showAlert('Lead converted', `${name} is now a customer.`, [
        { text: 'Stay here' },
        {
          text: 'Open customer',
          onPress: () => navigation.navigate('CustomerDetail', { customerId: saved.result }),
        },
      ]);
    });
  };

  return { running: busy ? last : undefined, setStage, markLost, convert };
}
