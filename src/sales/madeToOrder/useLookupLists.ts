import { useCallback, useEffect, useState } from 'react';
import { getCurrentCompanyId } from '@/app/backend';
import type { CustomProductRecord } from '@/sales/customProducts';
import { KINDS, type Kind, type LookupEntry } from './customDraft';
import { NO_LISTS, readLookupLists, readRecentProducts } from './customLookups';

/** The lists that the builder offers, read when it opens. */
export function useLookupLists() {
  const [lists, setLists] = useState(NO_LISTS);
  const [recent, setRecent] = useState<CustomProductRecord[]>([]);
  const [loading, setLoading] = useState(true);
  /** Lists that could not be read, so that nobody takes them for empty ones. */
  const [unread, setUnread] = useState<readonly Kind[]>([]);

  const readRecent = useCallback(async () => {
    const companyId = getCurrentCompanyId();
    const products = companyId && (await readRecentProducts(companyId));
    if (products) setRecent(products);
  }, []);

  const load = useCallback(async () => {
    const companyId = getCurrentCompanyId();
    setLoading(true);
    if (companyId) {
      const [read] = await Promise.all([readLookupLists(companyId), readRecent()]);
      setUnread(KINDS.filter((kind) => !read[kind]));
      setLists((before) => ({
        category: read.category ?? before.category,
        subcategory: read.subcategory ?? before.subcategory,
        material: read.material ?? before.material,
        finish: read.finish ?? before.finish,
        supplier: read.supplier ?? before.supplier,
      }));
    }
    setLoading(false);
  }, [readRecent]);

  useEffect(() => void load(), [load]);

  const append = (kind: Kind, entry: LookupEntry) =>
    setLists((before) => ({ ...before, [kind]: [...before[kind], entry] }));

  return { lists, recent, loading, unread, load, readRecent, append };
}
