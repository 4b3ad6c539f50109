import { useState } from 'react';
import { derivedId } from '@/app/backend/ids';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Choice } from '../choices';
import { crmWrite, reasonOf } from '../crmWrite';
import { createFollowup } from '../followups/followups';
import { nextFullHour, prettyDate, prettyTime, toLocalDay, toLocalTime } from '../form/formDates';
import { useCounterparty } from '../form/peopleFields';
import { useForm, useSubmit } from '../form/useForm';
import type { VisitType } from '../records';
import { createVisit } from './activities';

const FAILED = 'Could not schedule visit';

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
  const [booked, setBooked] = useState(false);

  const [save, saving] = useSingleRun(async () => {
    const { id, values } = form;
    const name = party.chosen?.name;
    const purpose = values.purpose.trim();
    const shared = {
      ...party.columns,
      scheduled_date: toLocalDay(values.when),
      scheduled_time: toLocalTime(values.when),
    };
    const book = () =>
      createVisit(companyId, {
        ...shared,
        id,
        visit_type: values.type,
        purpose,
        location: values.location.trim(),
        status: 'scheduled',
        notes: values.notes.trim(),
        assigned_to: values.assignee?.id,
      });
    /** Answers why the follow-up is not there, or null: its failure is not the visit's. */
    const remind = async () =>
      values.remind
        ? createFollowup(companyId, {
            ...shared,
            id: derivedId(id, 'follow-up'),
            subject: `Site visit – ${name || 'visit'}`,
            description: purpose,
            priority: 'medium',
            status: 'pending',
          }).then(() => null, reasonOf)
        : null;

    const finish = async (write: () => Promise<string | null>) => {
      const saved = await crmWrite(FAILED, write);
      if (!saved) return;
      setBooked(true);
      const visit = `${prettyDate(values.when)} at ${prettyTime(values.when)} with ${name}.`;
      const done = { text: 'Done', onPress: leave };
      if (saved.result === null) return showAlert('Visit scheduled', visit, [done]);
      showAlert('Visit scheduled', `${visit}\n\nIts follow-up could not be added: ${saved.result}`, [
        done,
        { text: 'Try follow-up again', onPress: () => void finish(remind) },
      ]);
    };
    await finish(() => book().then(remind));
  });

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
