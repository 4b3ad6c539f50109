import type { ReactNode } from 'react';
import { UpdateRequiredScreen } from './UpdateRequiredScreen';
import { useVersionGate } from './useVersionGate';

/** Shows the app only to builds that the maker still lets run. */
export function VersionGate({ children }: { children: ReactNode }) {
  const gate = useVersionGate();
  if (gate.state === 'checking') return null;
  if (gate.state === 'blocked') return <UpdateRequiredScreen {...gate} />;
  return children;
}
