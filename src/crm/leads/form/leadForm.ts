import { readTypedNumber } from '@/ui/fields/typedNumber';
import type { Choice } from '../../choices';
import type { CrmPriority } from '../../records';

const chip = (value: string, label = value) => ({ value, label });

export const SOURCES = [
  chip('Walk-in'),
  chip('WhatsApp'),
  chip('Referral'),
  chip('Website'),
  chip('Instagram_DM', 'Instagram'),
  chip('Facebook_Messenger', 'Facebook'),
  chip('Cold Call'),
  chip('Trade Show'),
  chip('Advertisement'),
  chip('Other'),
];
export const PRIORITIES = [
  { value: 'high', label: 'High' },
  { value: 'medium', label: 'Medium' },
  { value: 'low', label: 'Low' },
] as const;
export const PROJECT_TYPES = ['Residential', 'Commercial', 'Industrial', 'Government', 'Other'].map((type) =>
  chip(type),
);

export const EMPTY_LEAD = {
  name: '',
  phone: '',
  email: '',
  company: '',
  value: '',
  requirement: '',
  source: 'Walk-in',
  priority: 'medium' as CrmPriority,
  projectType: null as string | null,
  assignee: null as Choice | null,
};
type LeadValues = typeof EMPTY_LEAD;

/** This form takes no commas. */
const readValue = (text: string) => (text.includes(',') ? null : readTypedNumber(text));

export const leadProblems = ({ name, phone, email, value }: LeadValues) => ({
  name: !name.trim() && 'A lead needs a name.',
  contact:
    !phone.trim() &&
    !email.trim() &&
    'Give at least a phone or an email — a lead you cannot reach is not a lead.',
  value: value.trim() !== '' && readValue(value) === null && 'Estimated value must be a number.',
});

export const leadOf = (values: LeadValues) => ({
  name: values.name.trim(),
  phone: values.phone.trim(),
  email: values.email.trim(),
  company_name: values.company.trim(),
  source: values.source,
  status: 'new' as const,
  priority: values.priority,
  estimated_value: readValue(values.value),
  requirement_details: values.requirement.trim(),
  project_type: values.projectType,
  assigned_to: values.assignee?.id,
});
