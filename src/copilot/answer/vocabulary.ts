/** The block types that are drawn; any other is left out. `carries` names the claim fields that a type may bring. */
export const RENDER_VOCABULARY = {
  metrics: { component: 'Metric', carries: ['claimId'] },
  table: { component: 'Table', carries: ['claimIds'] },
  limits: { component: 'Callout', variant: 'limit' },
  assumptions: { component: 'Callout', variant: 'assumption' },
  actions: { component: 'Actions' },
  investigation: { component: 'Investigation', carries: ['claimId'] },
} as const;

/** No screen uses it yet. The parts of an answer that are no blocks. */
export const INTRO_SURFACE = 'Intro';
/** No screen uses it yet. */
export const HEADLINE_SURFACE = 'Headline';
/** No screen uses it yet. */
export const FOLLOWUPS_SURFACE = 'FollowUps';

/** No screen uses it yet. */
export function scoreToTier(score: number) {
  if (score >= 0.85) return 'approved';
  return score >= 0.65 ? 'verified' : 'experimental';
}
