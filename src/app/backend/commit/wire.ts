import { Reference, type Write } from './writes';

/** Numbers the writes, those within groups last, so that the answers of the others come in the order of the list. */
function numberWrites(writes: Write[], numbers = new Map<Write, number>()): Map<Write, number> {
  for (const write of writes) numbers.set(write, numbers.size);
  for (const write of writes) if (write.do === 'group') numberWrites(write.writes, numbers);
  return numbers;
}

/** Puts the writes as `commit_writes` reads them: numbered, and with their references to earlier answers listed beside them. */
export function toWire(writes: Write[]) {
  const numbers = numberWrites(writes);

  function sentPart(part: Reference['parts'][number]): string | string[] {
    if (typeof part === 'string') return part;
    const number = numbers.get(part.write);
    if (number === undefined) throw new Error('A write refers to the answer of another commit');
    return [String(number), ...part.path];
  }
  /** An answer takes the place of its reference as it is, or stands within a text. */
  function referencesIn(value: unknown, at: string[] = []): object[] {
    if (value instanceof Reference) {
      const text = value.parts.map(sentPart);
      return [text.length === 1 && Array.isArray(text[0]) ? { at, answer: text[0] } : { at, text }];
    }
    if (typeof value !== 'object' || value === null) return [];
    return Object.entries(value).flatMap(([key, inner]) => referencesIn(inner, [...at, key]));
  }
  function sentWrite(write: Write): object {
    const number = numbers.get(write);
    if (write.do === 'group') return { do: 'group', number, writes: write.writes.map(sentWrite) };
    // JSON leaves it out, and the write would meet other rows too.
    if ('match' in write && Object.values(write.match).includes(undefined))
      throw new Error(`A value is missing to find the rows of ${write.table}`);
    const references = referencesIn(write);
    // The backend replaces each null by the answer.
    const row = JSON.stringify(write, (_, inner) => (inner instanceof Reference ? null : inner));
    return { ...JSON.parse(row), number, ...(references.length && { references }) };
  }
  return {
    sent: writes.map(sentWrite),
    writeOf: (number: number) => [...numbers].find(([, its]) => its === number)?.[0],
  };
}
