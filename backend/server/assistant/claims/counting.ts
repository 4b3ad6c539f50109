import { type RecordKind, visible } from '../recordKinds';
import type { ClaimKind } from './claims';

/** A figure that counts the records of a kind, or adds up their amounts. Only those that count at all take part. */
export function counting(
  kind: RecordKind,
  label: string,
  basis: string,
  where: string,
  unit = 'count',
): ClaimKind {
  const { number, day, amount, counts = 'true', party, partyName = 'null' } = kind;
  const name = party
    ? `coalesce((select name from ${party}s where id = r.${party}_id), ${partyName})`
    : 'null';
  const records = `
    select concat_ws(' · ', ${number}, ${name}), ${day}, ${number}, ${unit === 'money' ? amount : 'null'}, '${kind.table}', r.id
    from ${visible(kind)} and ${counts} and ${where}`;
  return { label, basis, unit, screen: kind.screen, records };
}
