import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { inDoubtWhether, isInDoubt } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import type { Choice } from '../choices';
import { readCrmAgain, reasonOf } from '../crmWrite';
import { createFollowup } from '../followups/followups';
import { nextFullHour, prettyDate, prettyTime, toLocalDay, toLocalTime } from '../form/formDates';
import { useCounterparty } from '../form/peopleFields';
import { useForm, useSubmit } from '../form/useForm';
import type { VisitType } from '../records';
import { createVisit } from './activities';

const fateOf = (error: unknown) =>
  isInDoubt(error)
    ? inDoubtWhether('its follow-up was added')
    : `Its follow-up could not be added: ${reasonOf(error)}`;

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
  const [booked, setBooked] = useState(false);

  const save = () => {
    const { values } = form;
    const name = party.chosen?.name;
    const purpose = values.purpose.trim();
    const visit = `${prettyDate(values.when)} at ${prettyTime(values.when)} with ${name}`;
    const shared = {
      ...party.columns,
      scheduled_date: toLocalDay(values.when),
      scheduled_time: toLocalTime(values.when),
    };
    /** Answers what became of the follow-up where it isn't there, or null: its failure is not the visit's. */
    const remind = async (id: string) =>
      values.remind
        ? createFollowup(companyId, {
            ...shared,
            id: derivedId(id, 'follow-up'),
            subject: `Site visit – ${name || 'visit'}`,
            description: purpose,
            priority: 'medium',
            status: 'pending',
          }).then(() => null, fateOf)
        : null;
    const tell = (id: string, missing: string | null) => {
      readCrmAgain();
      const done = { text: 'Done', onPress: leave };
      if (missing === null) return showAlert('Visit scheduled', `${visit}.`, [done]);
      const tryAgain = async () => {
        const same = sameAccount();
        const still = await remind(id);
        if (same()) tell(id, still);
      };
      showAlert('Visit scheduled', `${visit}.\n\n${missing}`, [
        done,
        { text: 'Try follow-up again', onPress: () => void tryAgain() },
      ]);
    };

    void record({
      what: `the visit on ${visit}`,
      async write(id) {
        await createVisit(companyId, {
          ...shared,
          id,
          visit_type: values.type,
          purpose,
          location: values.location.trim(),
          status: 'scheduled',
          notes: values.notes.trim(),
          assigned_to: values.assignee?.id,
        });
        return { id, missing: await remind(id) };
      },
      saved({ id, missing }) {
        setBooked(true);
        tell(id, missing);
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
