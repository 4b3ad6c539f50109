/** The block types that are drawn; any other is left out. `carries` names the claim fields that a type may bring. */
export const RENDER_VOCABULARY = {
  metrics: { component: 'Metric', carries: ['claimId'] },
  table: { component: 'Table', carries: ['claimIds'] },
  limits: { component: 'Callout', variant: 'limit' },
  assumptions: { component: 'Callout', variant: 'assumption' },
  actions: { component: 'Actions' },
  investigation: { component: 'Investigation', carries: ['claimId'] },
} as const;

/** The parts of an answer that are no blocks. */
export const INTRO_SURFACE = 'Intro';
export const HEADLINE_SURFACE = 'Headline';
export const FOLLOWUPS_SURFACE = 'FollowUps';

export function scoreToTier(score: number) {
  if (score >= 0.85) return 'approved';
  return score >= 0.65 ? 'verified' : 'experimental';
}
