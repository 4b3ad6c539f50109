import { Reference, type Write } from './writes';

type Path = string[];

/** Where in a write an earlier answer goes: by itself, or within a text. */
type Filling = { at: Path } & ({ answer: Path } | { text: (string | Path)[] });

/** A write as `commit_writes` reads it: numbered, and with its references listed beside it. */
type SentWrite = (Exclude<Write, { do: 'group' }> | { do: 'group'; writes: SentWrite[] }) & {
  number: number;
  references?: Filling[];
};

/** Numbers the writes, those within groups last, so that the answers of the others come in the order of the list. */
function numberWrites(writes: Write[], numbers = new Map<Write, number>()): Map<Write, number> {
  for (const write of writes) numbers.set(write, numbers.size);
  for (const write of writes) if (write.do === 'group') numberWrites(write.writes, numbers);
  return numbers;
}

export function toWire(writes: Write[]) {
  const numbers = numberWrites(writes);

  const answerPath = ({ write, path }: { write: Write; path: Path }): Path => {
    const number = numbers.get(write);
    if (number === undefined) throw new Error('A write refers to the answer of another commit');
    return [String(number), ...path];
  };
  function filling(at: Path, { parts }: Reference): Filling {
    const [first] = parts;
    if (parts.length === 1 && first && typeof first !== 'string') return { at, answer: answerPath(first) };
    return { at, text: parts.map((part) => (typeof part === 'string' ? part : answerPath(part))) };
  }
  function referencesIn(value: unknown, at: Path = []): Filling[] {
    if (value instanceof Reference) return [filling(at, value)];
    if (typeof value !== 'object' || value === null) return [];
    return Object.entries(value).flatMap(([key, inner]) => referencesIn(inner, [...at, key]));
  }
  function send(write: Write): SentWrite {
    const number = numbers.get(write) ?? 0;
    if (write.do === 'group') return { do: 'group', number, writes: write.writes.map(send) };
    // It would vanish on the way, and the write would meet other rows.
    if ('match' in write && Object.values(write.match).includes(undefined))
      throw new Error(`A value is missing to find the rows of ${write.table}`);
    const references = referencesIn(write);
    return { ...withNulls(write), number, ...(references.length && { references }) };
  }
  return {
    sent: writes.map(send),
    writeOf: (number: number) => [...numbers].find(([, its]) => its === number)?.[0],
  };
}

/** Puts a null where a reference stands; the backend replaces it by the answer. */
const withNulls = <Value extends object>(value: Value): Value =>
  JSON.parse(JSON.stringify(value, (_, inner) => (inner instanceof Reference ? null : inner)));
