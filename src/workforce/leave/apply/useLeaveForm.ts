import { useState } from 'react';
import { deviceToday } from '@/app/company/tenantClock';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import type { LeaveApplicationRecord, LeaveBalanceRecord, LeaveTypeRecord } from '../../records';
import { NO_PROFILE, STILL_LOADING } from '../../workers/myWorker';
import type { MyWorker } from '../../workers/useMyWorker';
import { applyForLeave } from '../leave';
import { balanceWarning, daySpan, workingDays } from './leaveRules';

const NOT_LINKED = 'Your account is not linked to a worker profile. Please contact HR to link your account.';

const emptyForm = () => ({
  type: null as LeaveTypeRecord | null,
  start: deviceToday(),
  end: deviceToday(),
  reason: '',
});

function tellOfNoWorker({ isLoading, failed, error, refresh }: MyWorker) {
  if (failed) void refresh();
  if (failed || isLoading) showAlert('Error', error ?? STILL_LOADING);
  else showAlert('Profile Not Linked', error && error !== NO_PROFILE ? error : NOT_LINKED);
}

export function useLeaveForm(me: MyWorker, balances: LeaveBalanceRecord[] = []) {
  const [form, setForm] = useState(emptyForm);
  const [submitted, setSubmitted] = useState<LeaveApplicationRecord | null>(null);
  // The chosen end stays while an earlier start is corrected: a browser reports other days until the whole date is typed.
  const isEndBefore = form.end < form.start;
  const end = isEndBefore ? form.start : form.end;
  const days = workingDays(form.start, end);

  const { record } = useNewRecord();
  const [submit, submitting] = useSingleRun(async () => {
    const { type, start } = form;
    const reason = form.reason.trim();
    if (!type) return showAlert('Error', 'Please select a leave type');
    // A browser lets any date be typed, whatever its picker offers.
    if (days < 1 || start < deviceToday()) return showAlert('Error', 'Please select valid dates');
    if (!reason) return showAlert('Error', 'Please provide a reason');
    const warning = balanceWarning({ type, start, end }, balances, new Date().getFullYear());
    if (warning && !(await confirm('Insufficient Balance', warning, 'Continue Anyway'))) return;
    if (!me.workerId) return tellOfNoWorker(me);
    const { workerId } = me;
    await record({
      what: `the leave of ${daySpan(start, end)}`,
      write: (id) =>
        applyForLeave({
          id,
          company_id: me.companyId,
          worker_id: workerId,
          leave_type_id: type.id,
          start_date: start,
          end_date: end,
          total_days: days,
          reason,
        }),
      saved(request) {
        setSubmitted(request);
        setForm(emptyForm());
      },
    });
    void readAgain(['workforce', 'leave']);
  });

  return {
    ...form,
    end,
    days,
    change: (change: Partial<typeof form>) => setForm((before) => ({ ...before, ...change })),
    submit,
    submitting,
    submitted,
    dismiss: () => setSubmitted(null),
  };
}

export type LeaveFormState = ReturnType<typeof useLeaveForm>;
