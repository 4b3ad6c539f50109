/*
 * Turns a person's id into a complete requester; a missing or empty name becomes "Unknown", a
 * missing email stays blank.
 */
import type { Person } from '@/app/access/people';

export interface Requester {
  id: string;
  name: string;
  email: string;
}

export function requesterOf(people: Map<string, Person>, id: string | null): Requester {
  const person = people.get(id ?? '');
  return { id: id ?? '', name: person?.name || 'Unknown', email: person?.email ?? '' };
}
