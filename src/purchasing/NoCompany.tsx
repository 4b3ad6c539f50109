import { Notice } from '@/ui/notices/Notice';

export const NoCompany = () => (
  <Notice
    icon="business-outline"
    title="No company selected"
    message="Receiving is scoped to a company. Sign in again to continue."
  />
);
