import { supabase } from '@/app/backend/client';

export interface Requester {
  id: string;
  name: string;
  email: string;
}

type Person = { id: string; name: string | null; email: string | null };

/** The users of these ids in one read; without an answer nobody. */
export async function readPeople(ids: (string | null)[]): Promise<Map<string, Person>> {
  const known = [...new Set(ids.filter((id) => id !== null))];
  const { data } = await supabase.from('users').select('id, name, email').in('id', known);
  return new Map((data ?? []).map((person) => [person.id, person]));
}

export function requesterOf(people: Map<string, Person>, id: string | null): Requester {
  const person = people.get(id ?? '');
  return { id: id ?? '', name: person?.name || 'Unknown', email: person?.email ?? '' };
}
