import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { isDuplicate, messageOf } from '@/app/backend/failures';
import { newId } from '@/app/backend/ids';
import { deviceToday } from '@/app/company/tenantClock';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import type { CustomerRecord, PhoneMatch } from '../records';
import {
  ALL_CLOSED,
  type CustomerFormValues,
  type ExpandedSections,
  type TextName,
  typed,
  validateForm,
  valuesOf,
} from './formValues';
import { saveEditedCustomer, saveNewCustomer } from './saveCustomer';
import { useDraft } from './useDraft';

export type CustomerForm = ReturnType<typeof useCustomerForm>;

/** The form for a new customer, or for the `stored` one. */
export function useCustomerForm(stored?: CustomerRecord) {
  const { phone, suppressVisitLog, onCustomerCreated } = useRouteParams('CustomerCreate') ?? {};
  const { tenant, currency } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [id, setId] = useState(newId);
  const [values, setValues] = useState(() =>
    valuesOf(stored ?? { phone }, { country: tenant?.country, currency }),
  );
  const [sections, setSections] = useState(ALL_CLOSED);
  const [visit, setVisit] = useState(() => ({ visit_date: deviceToday(), purpose: 'enquiry' }));
  const [logsVisit, setLogsVisit] = useState(!suppressVisitLog);

  const draft = useDraft({
    enabled: !stored,
    offers: !phone && !suppressVisitLog,
    customerId: id,
    formData: values,
    expandedSections: sections,
    onResume: ({ customerId, formData, expandedSections }) => {
      if (customerId) setId(customerId);
      setValues((now) => ({ ...now, ...formData, country: formData.country || now.country }));
      if (expandedSections) setSections(expandedSections);
    },
  });

  /** Who has left the form meanwhile no longer waits for its customer. */
  function handOver(customer: PhoneMatch) {
    if (!navigation.isFocused()) return;
    onCustomerCreated?.(customer);
    leave();
  }

  const [handleSubmit, saving] = useSingleRun(async () => {
    const fault = validateForm(values);
    if (fault) return showAlert(...fault);
    const same = sameAccount();
    try {
      const saved = await (stored
        ? saveEditedCustomer(stored, values)
        : saveNewCustomer(id, values, logsVisit ? visit : null));
      if (!stored) await draft.clear();
      if (!same()) return;
      void readAgain(['customers']);
      showAlert(
        stored ? '✅ Customer Updated' : '✅ Customer Created',
        `${values.name} has been ${stored ? 'updated' : 'added'} successfully`,
        [{ text: 'OK', onPress: () => handOver(saved) }],
      );
    } catch (error) {
      if (!same()) return;
      const message = messageOf(error, 'Failed to create customer');
      if (isDuplicate(error) && message.includes('email'))
        showAlert('Duplicate Email', 'A customer with this email already exists');
      else showAlert('Error', message);
    }
  });

  return {
    isEdit: !!stored,
    values,
    setValues,
    change: (changes: Partial<CustomerFormValues>) => setValues((now) => ({ ...now, ...changes })),
    /** The props of a text's field. */
    field: (name: TextName) => ({
      value: values[name],
      onChangeText: (text: string) => setValues((now) => typed(now, name, text)),
    }),
    /** The props of a section that opens and closes. */
    section: (name: keyof ExpandedSections) => ({
      isExpanded: sections[name],
      onToggle: () => setSections((now) => ({ ...now, [name]: !now[name] })),
    }),
    walkIn: stored || suppressVisitLog ? null : { visit, setVisit, logsVisit, setLogsVisit },
    takeExisting: (match: PhoneMatch) => {
      void draft.clear();
      handOver(match);
    },
    handleBack: draft.handleBack,
    cancel: leave,
    handleSubmit,
    saving,
  };
}
