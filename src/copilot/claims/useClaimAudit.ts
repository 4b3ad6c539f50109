import { fetchClaimAudit } from '@/app/assistant/assistant';
import { useRead } from '@/ui/read/useRead';

/** Reads the records behind a figure. Cached by claim, so that a card and its sheet read them once. */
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
