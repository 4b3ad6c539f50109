import { hashKey } from '@tanstack/react-query';
import { useRef } from 'react';
import { useAppSelector } from '@/app/store';
import type { Question } from './readAgain';

/**
 * The answer, or until there is one the one before it, so that figures don't disappear when a filter changes. It is
 * forgotten when `within` or the account changes. The caller marks it as outdated.
 */
export function useLastAnswer<Data>(data: Data | undefined, within: Question): Data | undefined {
  const scope = hashKey([useAppSelector((state) => state.auth.user?.id), ...within]);
  const last = useRef({ scope, data });
  if (data !== undefined || last.current.scope !== scope) last.current = { scope, data };
  return last.current.data;
}
