import { fetchClaimAudit } from '@/app/assistant/assistant';
import { useRead } from '@/ui/read/useRead';

/** What stands behind a figure; nothing is read without a claim. Everybody who shows a claim shares the one answer. */
export const useClaimAudit = (claimId: string | null | undefined, staleTime = 60_000) =>
  useRead({
    question: ['claim-audit', claimId],
    read: async () => {
      const audit = await fetchClaimAudit(claimId ?? '');
      if (!audit.claim) throw new Error('The audit names no figure');
      return audit;
    },
    enabled: !!claimId,
    staleTime,
    retries: 2,
  });
