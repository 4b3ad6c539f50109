import { ChangedMeanwhile } from '@/app/backend/commit/errors';
import { readAll } from '@/app/backend/readAll';
import { withTimeout } from '@/app/backend/requests';

/** How long a request may take, in milliseconds: drivers wait for it at the customer's door. */
export const TIME_LIMIT = 15_000;

/** Every row of a query, or a failure after the time limit. The label names the query there. */
export const readAllInTime = <Row extends { id: string }>(
  label: string,
  query: Parameters<typeof readAll>[0],
) => withTimeout(readAll<Row>(query), TIME_LIMIT, label);

/**
 * Somebody has changed the delivery since. As a `ChangedMeanwhile` it is told also to a user whose own, equal press has landed without an
 * answer before; any other refusal `commit` would take for the trace of that press.
 */
export class DeliveryChanged extends ChangedMeanwhile {
  constructor(note: object, words: string) {
    super(note);
    this.message = words;
  }
}
