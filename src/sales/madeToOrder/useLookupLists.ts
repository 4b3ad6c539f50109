import { useCallback, useEffect, useState } from 'react';
import { getCurrentCompanyId } from '@/app/backend/client';
import { byKind, type Kind, type LookupEntry, type LookupLists } from './customDraft';
import { readLookupLists, readRecentProducts } from './customLookups';
import type { CustomProductRecord } from './customProducts';

/** The lists that the builder offers, read when it opens. */
export function useLookupLists() {
  const [lists, setLists] = useState<LookupLists>(() => byKind(() => []));
  /** Why a list could not be read, so that nobody takes it for an empty one. */
  const [errors, setErrors] = useState<Partial<Record<Kind | 'recent', unknown>>>({});
  const [recent, setRecent] = useState<CustomProductRecord[]>([]);
  const [loading, setLoading] = useState(true);

  const readRecent = useCallback(async () => {
    const companyId = getCurrentCompanyId();
    if (!companyId) return;
    const { data, error } = await readRecentProducts(companyId);
    if (data) setRecent(data);
    setErrors((before) => ({ ...before, recent: error }));
  }, []);

  const load = useCallback(async () => {
    const companyId = getCurrentCompanyId();
    setLoading(true);
    if (companyId) {
      const [read] = await Promise.all([readLookupLists(companyId), readRecent()]);
      setLists((before) => byKind((kind) => read[kind].data ?? before[kind]));
      setErrors((before) => ({ ...before, ...byKind((kind) => read[kind].error) }));
    }
    setLoading(false);
  }, [readRecent]);

  useEffect(() => void load(), [load]);

  const append = (kind: Kind, entry: LookupEntry) =>
    setLists((before) => ({ ...before, [kind]: [...before[kind], entry] }));

  return { lists, errors, recent, loading, load, readRecent, append };
}
