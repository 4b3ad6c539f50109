/*
 * Holds the form for logging a visit and saves it. Fields change through `edit`, and
 * `handleLogVisit` passes what the form held at the press to `record`, which supplies the id.
 * Success clears the form and has the visits read again; a failure leaves the entries for another
 * try.
 */
import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { deviceToday } from '@/app/company/tenantClock';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import type { Employee } from '../WithEmployee';
import { logVisit } from './visitLog';

interface VisitForm {
  open: boolean;
  search: string;
  customer: { id: string; name: string } | null;
  purpose: string;
  /** Null for the day on which the visit is saved. */
  day: string | null;
  notes: string;
}

const BLANK: VisitForm = {
  open: false,
  search: '',
  customer: null,
  purpose: 'enquiry',
  day: null,
  notes: '',
};

export function useVisitForm({ companyId, userId }: Employee) {
  const [form, setForm] = useState(BLANK);
  // Merges into the latest state, so two edits in a row don't undo each other.
  const edit = (change: Partial<VisitForm>) => setForm((before) => ({ ...before, ...change }));

  // Purpose, day and notes stay for the next opening.
  const close = () => edit({ open: false, customer: null, search: '' });
  const { record, saving } = useNewRecord();

  async function handleLogVisit() {
    const { customer, purpose, day, notes } = form;
    if (!customer) return;
    await record({
      what: `the visit of ${customer.name}`,
      // An open day is settled here, when the visit is sent, and not when the form was opened.
      // Empty notes are stored as null.
      write: (id) =>
        logVisit({
          id,
          company_id: companyId,
          customer_id: customer.id,
          visit_date: day ?? deviceToday(),
          purpose,
          notes: notes || null,
          logged_by: userId,
        }),
      saved() {
        // Compared by identity: if another customer was picked or the choice was cleared while
        // saving, the form is left alone.
        setForm((now) => (now.customer === customer ? BLANK : now));
        void readAgain(['visits']);
      },
      refusal: (error) => ['Error', messageOf(error, 'Failed to log visit')],
    });
  }

  return { form, edit, saving, handleLogVisit, close };
}

export type VisitFormState = ReturnType<typeof useVisitForm>;
