import { isPassing } from '../backend/failures';

/** A no that sending again would not change: a service's own, or that of one of our rules. */
export class Refusal extends Error {}

/** Whether work that waits on the phone may be given up. What nobody has foreseen will pass. */
export const isRefusal = (error: unknown) =>
  error instanceof Refusal || (Number((error as { status?: unknown })?.status) >= 400 && !isPassing(error));
