/*
 * Holds a screen back behind a waiting notice until both ids and the access data are there, so
 * that children need not handle their absence.
 */
import type { ReactNode } from 'react';
import { AccessWait } from '@/app/access/AccessWait';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';

export interface Employee {
  companyId: string;
  userId: string;
}

interface WithEmployeeProps {
  title: string;
  onBack?: () => void;
  children: (employee: Employee) => ReactNode;
}

/** Shows a screen once the user, the company and the role's permissions are known. */
export function WithEmployee({ children, ...header }: WithEmployeeProps) {
  const { user, companyId } = useAuth();
  const { loaded } = useAccess();
  // children is called as a plain function, so a hook used directly in it would run on some
  // renders only. Let it return a component that has the hooks.
  if (user && companyId && loaded) return children({ companyId, userId: user.id });
  return (
    <NoticeScreen {...header}>
      <AccessWait />
    </NoticeScreen>
  );
}
