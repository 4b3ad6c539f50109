import { useState } from 'react';
import { sameAccount } from '@/app/backend/accountNumber';
import { AlreadyRecorded } from '@/app/backend/commit/errors';
import { causeOf, isDuplicate, messageOf } from '@/app/backend/failures';
import { deviceToday } from '@/app/company/tenantClock';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { replaceIfAgreed } from '@/ui/saving/replaceIfAgreed';
import { tellFailure } from '@/ui/saving/tellFailure';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import type { AddressSelection } from '../address/addressParts';
import type { CustomerRecord, PhoneMatch } from '../records';
import { clearDraft } from './draft';
import {
  ALL_CLOSED,
  type CustomerFormValues,
  customerEdits,
  type ExpandedSections,
  type TextName,
  validateForm,
  valuesOf,
  withPlace,
  withTypedText,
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
  const { record, saving: creating, id } = useNewRecord();
  const [values, setValues] = useState(() =>
    valuesOf(stored ?? { phone }, { country: tenant?.country, currency }),
  );
  const [edits] = useState(() => customerEdits(values, stored));
  const [sections, setSections] = useState(ALL_CLOSED);
  const [visit, setVisit] = useState(() => ({ visit_date: deviceToday(), purpose: 'enquiry' }));
  const [logsVisit, setLogsVisit] = useState(!suppressVisitLog);

  const draft = useDraft({
    enabled: !stored,
    offers: !phone && !suppressVisitLog,
    customerId: id.current,
    formData: values,
    expandedSections: sections,
    onResume: ({ customerId, formData, expandedSections }) => {
      if (customerId) id.current = customerId;
      setValues((now) => ({ ...now, ...formData, country: formData.country || now.country }));
      if (expandedSections) setSections(expandedSections);
    },
  });

  /** Passes the saved customer to the screen that opened this form for it, unless the user has left the form meanwhile. */
  function handOver(customer: PhoneMatch) {
    if (navigation.isFocused()) onCustomerCreated?.(customer);
    leave();
  }

  /** Tells the user that the customer is saved, and closes the form. Every list, page and picker of customers is read again. */
  function tellSaved(title: string, done: string, customer: CustomerRecord) {
    void readAgain(['customers']);
    // The CRM's pickers and broadcasts show customers too.
    void readAgain(['crm']);
    showAlert(title, `${values.name} has been ${done} successfully`, [
      { text: 'OK', onPress: () => handOver(customer) },
    ]);
  }

  const create = () =>
    record({
      what: `the customer “${values.name.trim()}”`,
      write: (newId) =>
        saveNewCustomer(newId, values, logsVisit ? visit : null).catch(async (error) => {
          // An earlier press has saved another customer under this id. Their draft is removed, and the form continues with the customer
          // that it shows.
          if (causeOf(error, AlreadyRecorded)) await clearDraft(newId);
          throw error;
        }),
      saved(customer) {
        void draft.clear();
        tellSaved('✅ Customer Created', 'added', customer);
      },
      refusal,
    });

  const [update, updating] = useSingleRun(async (customer: CustomerRecord) => {
    const same = sameAccount();
    try {
      const edited = edits(values);
      const saved = await replaceIfAgreed(customer, (known) => saveEditedCustomer(customer, edited, known));
      if (saved && same()) tellSaved('✅ Customer Updated', 'updated', saved);
    } catch (error) {
      if (same()) tellFailure(error, ...refusal(error));
    }
  });

  async function handleSubmit() {
    const fault = validateForm(values);
    if (fault) showAlert(...fault);
    else await (stored ? update(stored) : create());
  }

  return {
    isEdit: !!stored,
    values,
    moveTo: (place: AddressSelection) => setValues((now) => withPlace(now, place, stored)),
    change: (changes: Partial<CustomerFormValues>) => setValues((now) => ({ ...now, ...changes })),
    /** The props of a text's field. */
    field: (name: TextName) => ({
      value: values[name],
      onChangeText: (text: string) => setValues((now) => withTypedText(now, name, text)),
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
    saving: creating || updating,
  };
}

const refusal = (error: unknown): [title: string, message: string] => {
  const message = messageOf(error, 'Failed to create customer');
  return isDuplicate(error) && message.includes('email')
    ? ['Duplicate Email', 'A customer with this email already exists']
    : ['Error', message];
};
