import { isToday } from '@/ui/time/dates';
import { continueCart } from '../cart/cart';
import { readOwnSession } from './activeSessions';
import type { ActiveSessionEntry } from './sessionRecords';

/** The customers of sessions, by the sessions' ids, the latest last. */
export type CustomersBySession = Record<string, string>;

/**
 * The sessions that were served on this phone. They tell which cart follows its customer: an open session keeps its cart, and one that a
 * colleague has ended gives it to the customer's session of today. One that is ended here is forgotten, and so is the first visit when a
 * second one begins, so that their carts stay.
 */
export function createVisits() {
  let customers: CustomersBySession = {};

  const sessionsOf = (customerId?: string | null) =>
    Object.keys(customers).filter((id) => customers[id] === customerId);

  function forget(...sessionIds: string[]) {
    customers = Object.fromEntries(Object.entries(customers).filter(([id]) => !sessionIds.includes(id)));
  }

  return {
    get: () => customers,
    sessionsOf,
    forget,

    /** Notes who is being served in which session. */
    remember(sessionId: string, customerId: string) {
      forget(sessionId);
      customers = { ...customers, [sessionId]: customerId };
    },

    /** Takes what was remembered before a restart. */
    restore(earlier?: CustomersBySession) {
      customers = { ...earlier, ...customers };
    },

    /** Brings the carts of ended sessions along into those of today. Gets the newest of the employee's open sessions. */
    async follow(open: ActiveSessionEntry[]) {
      for (const { id, customer_id, started_at } of open) {
        // What was left open yesterday isn't the session that the desk has opened now.
        if (!customer_id || !isToday(started_at)) continue;
        for (const earlier of sessionsOf(customer_id)) {
          // The earlier one may be open too, behind five newer ones, or newer than the list.
          if (open.some((session) => session.id === earlier) || (await readOwnSession(earlier))) continue;
          await continueCart(earlier, id).then(() => {
            forget(earlier);
            customers = { ...customers, [id]: customer_id };
          }, console.error);
        }
      }
    },
  };
}
