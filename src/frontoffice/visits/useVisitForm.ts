import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { derivedId, newId } from '@/app/backend/ids';
import { deviceToday } from '@/app/company/tenantClock';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Employee } from '../WithEmployee';
import { logVisit } from './visitLog';

interface VisitForm {
  /** Stays through failed saves, so that they make one visit. */
  id: string;
  open: boolean;
  search: string;
  customer: { id: string; name: string } | null;
  purpose: string;
  /** Null until one is picked: then it is the day on which the visit is saved. */
  day: string | null;
  notes: string;
}

const blank = (): VisitForm => ({
  id: newId(),
  open: false,
  search: '',
  customer: null,
  purpose: 'enquiry',
  day: null,
  notes: '',
});

export function useVisitForm({ companyId, userId }: Employee) {
  const [form, setForm] = useState(blank);
  const edit = (change: Partial<VisitForm>) => setForm((before) => ({ ...before, ...change }));

  const [handleLogVisit, saving] = useSingleRun(async () => {
    const { id, customer, purpose, day, notes } = form;
    if (!customer) return;
    try {
      await logVisit({
        // Another customer's visit never takes the place of one that landed unheard.
        id: derivedId(id, customer.id),
        company_id: companyId,
        customer_id: customer.id,
        visit_date: day ?? deviceToday(),
        purpose,
        notes: notes || null,
        logged_by: userId,
      });
      setForm((now) => (now.id === id && now.customer?.id === customer.id ? blank() : now));
      void readAgain(['visits']);
    } catch (error) {
      showAlert('Error', messageOf(error, 'Failed to log visit'));
    }
  });

  return {
    form,
    edit,
    saving,
    handleLogVisit,
    close: () => edit({ id: newId(), open: false, customer: null, search: '' }),
  };
}

export type VisitFormState = ReturnType<typeof useVisitForm>;
