import type { ReactNode } from 'react';
import { useAccess } from '@/app/access/access';
import { useAuth } from '@/app/signin/useAuth';
import { Loading } from '@/ui/notices/Notice';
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

/** Holds a screen back until it is known who asks and whose sessions they may see. */
export function WithEmployee({ children, ...header }: WithEmployeeProps) {
  const { user, companyId } = useAuth();
  const { loaded } = useAccess();
  if (user && companyId && loaded) return children({ companyId, userId: user.id });
  return (
    <NoticeScreen {...header}>
      <Loading label="Loading..." />
    </NoticeScreen>
  );
}
