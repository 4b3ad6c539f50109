import type { Mission } from '@/app/assistant/assistantRecords';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { getCapabilityPresentation } from '../capabilities/capabilityPresentation';

/** The work that waits behind each screen, by route. */
export type PendingCounts = Record<string, { pending: number; urgent: number }>;

type Groups = Mission['capability_groups'];

/**
 * Counts the waiting work by the screen where it is done. Work without a known screen isn't counted, but still in the queue.
 */
export async function countPendingByRoute(companyId: string, groups: Groups): Promise<PendingCounts> {
  const counts: PendingCounts = {};
  await Promise.all(
    groups.map(async ({ capability, pending, urgent }) => {
      if (!capability || !(pending > 0)) return;
      const route = (await getCapabilityPresentation(companyId, capability).catch(() => null))?.screen_route;
      if (!route) return;
      const before = counts[route] ?? { pending: 0, urgent: 0 };
      counts[route] = { pending: before.pending + pending, urgent: before.urgent + urgent };
    }),
  );
  return counts;
}

export function usePendingCounts(groups: Groups = []): PendingCounts | undefined {
  const { companyId = '' } = useAuth();
  return useRead({
    question: ['operation', 'pending by route', companyId, groups],
    read: () => countPendingByRoute(companyId, groups),
    enabled: !!companyId && groups.length > 0,
  }).data;
}
