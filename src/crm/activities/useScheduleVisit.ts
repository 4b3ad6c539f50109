/*
 * Holds the state of a form for booking a visit and writes the visit together with its reminder.
 * The field values live in useForm and the customer or lead in useCounterparty. useSubmit gets the
 * checks on both and calls save, which hands the write to record. The caller receives all that it
 * draws from one object, in which the button also depends on saving and booked.
 */
import { useState } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { readCrmAgain, reasonOf } from '../changeRecord';
import type { Choice } from '../choices';
import { reminderWrite } from '../followups/followups';
import { nextFullHour, prettyDate, prettyTime, toLocalDay, toLocalTime } from '../form/formDates';
import { useCounterparty } from '../form/peopleFields';
import { useForm, useSubmit } from '../form/useForm';
import type { VisitType } from '../records';
import { createVisit } from './activities';

export function useScheduleVisit(companyId: string) {
  const params = useRouteParams('ScheduleVisit');
  const leave = useLeaveScreen();
  const party = useCounterparty(params?.leadId ? 'lead' : 'customer', params);
  const form = useForm({
    type: 'initial' as VisitType,
    purpose: '',
    location: '',
    notes: '',
    assignee: null as Choice | null,
    when: nextFullHour(),
    remind: true,
  });
  const { record, saving } = useNewRecord();
  // Set once the visit is stored and not reset here, so the button stays disabled behind the alert
  // and a further press can't book the same visit again.
  const [booked, setBooked] = useState(false);

  const save = () => {
    const { values } = form;
    const name = party.chosen?.name;
    const purpose = values.purpose.trim();
    const visit = `${prettyDate(values.when)} at ${prettyTime(values.when)} with ${name}`;
    // Visit and reminder share these columns, so that both name the same party, day and time.
    const shared = {
      ...party.columns,
      scheduled_date: toLocalDay(values.when),
      scheduled_time: toLocalTime(values.when),
    };
    const reminder = {
      ...shared,
      subject: `Site visit – ${name || 'visit'}`,
      description: purpose,
      priority: 'medium' as const,
      status: 'pending' as const,
    };
    void record({
      what: `the visit on ${visit}`,
      // One id goes to both writes, which ties the reminder to its visit. With remind off,
      // reminderWrite is still called, but with null for the reminder.
      write: (id) =>
        createVisit(
          companyId,
          {
            ...shared,
            id,
            visit_type: values.type,
            purpose,
            location: values.location.trim(),
            status: 'scheduled',
            notes: values.notes.trim(),
            assigned_to: values.assignee?.id,
          },
          [reminderWrite(companyId, id, values.remind ? reminder : null)],
        ),
      // Runs after the write has succeeded. The screen is left by the alert's button, not here, so
      // the form stays behind the alert until then.
      saved() {
        setBooked(true);
        readCrmAgain();
        showAlert('Visit scheduled', `${visit}.`, [{ text: 'Done', onPress: leave }]);
      },
      refusal: (error) => ['Could not schedule visit', reasonOf(error)],
    });
  };

  const { errorOf, button } = useSubmit(
    {
      party: !party.chosen && 'Pick who the visit is for.',
      purpose: !form.values.purpose.trim() && 'Say what the visit is for.',
    },
    save,
  );
  return {
    ...form,
    party,
    errorOf,
    button: { ...button, busy: saving, disabled: button.disabled || booked },
  };
}
