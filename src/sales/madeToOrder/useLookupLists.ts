import { getCurrentCompanyId } from '@/app/backend/client';
import { type Read, useRead } from '@/ui/read/useRead';
import { byKind, type Kind, type LookupEntry, type LookupLists } from './customDraft';
import { readLookupLists, readRecentProducts } from './customLookups';

interface Lookups {
  lists: LookupLists;
  /** Why a list could not be read, so that nobody takes it for an empty one. */
  errors: Partial<Record<Kind, unknown>>;
}

const NONE: Lookups = { lists: byKind(() => []), errors: {} };

/** The lists that the builder offers, read when it opens. One that fails leaves the others, and its own last answer. */
export function useLookupLists() {
  const companyId = getCurrentCompanyId() ?? '';
  const lookups: Read<Lookups> = useRead<Lookups>({
    question: ['sales', 'lookup lists', companyId],
    read: async () => {
      const before = (lookups.data ?? NONE).lists;
      const read = await readLookupLists(companyId);
      return {
        lists: byKind((kind) => read[kind].data ?? before[kind]),
        errors: byKind((kind) => read[kind].error),
      };
    },
    enabled: !!companyId,
    fresh: true,
  });
  const recent = useRead({
    question: ['sales', 'recent custom products', companyId],
    read: async () => {
      const { data, error } = await readRecentProducts(companyId);
      if (error) throw error;
      return data ?? [];
    },
    enabled: !!companyId,
    fresh: true,
  });

  const { lists, errors } = lookups.data ?? NONE;
  return {
    lists,
    errors: { ...errors, recent: recent.error },
    recent: recent.data ?? [],
    loading: lookups.refreshing || (lookups.reading && !lookups.data) || (recent.reading && !recent.data),
    load: () => Promise.all([lookups.refresh(), recent.refresh()]),
    /** These two leave the step on the screen. */
    readLists: lookups.retry,
    readRecent: recent.retry,
    append: (kind: Kind, entry: LookupEntry) =>
      lookups.change((before) => ({
        ...before,
        lists: { ...before.lists, [kind]: [...before.lists[kind], entry] },
      })),
  };
}
