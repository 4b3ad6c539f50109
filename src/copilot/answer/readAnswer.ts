/*
 * Turns an untyped response into typed values that can be drawn without further checks.
 * `readAnswer` reads the outer fields and passes the blocks on unread; `readBlock` takes one
 * block, finds the reader for its type and lets it pick out the fields. Wrong or absent fields
 * become empty texts, undefined or empty lists instead of errors. A block that lacks its
 * essentials becomes null.
 */
import { type Fields, isObject, listOf, objectsOf } from '@/app/backend/looseValues';
import type { AnswerBlock, Block, CopilotAnswer } from './answerFormat';
import { RENDER_VOCABULARY } from './vocabulary';

const fields = (value: unknown): Fields => (isObject(value) ? value : {});

const isText = (value: unknown) => typeof value === 'string';
/**
 * A number becomes its text, so 0 gives "0", which is truthy and passes the filters below.
 * Booleans, null and objects give an empty text.
 */
const text = (value: unknown) => (isText(value) || typeof value === 'number' ? String(value) : '');

export function readAnswer(response: unknown): CopilotAnswer {
  const { narrative, structured, suggestedFollowUps, agentTitle } = fields(response);
  const { headline, blocks } = fields(structured);
  // Without an array of blocks there is no structure, even if a headline came; an empty array
  // still makes one.
  return {
    narrative: isText(narrative) ? narrative : undefined,
    structured: Array.isArray(blocks) ? { headline: text(headline), blocks } : undefined,
    suggestedFollowUps: listOf(suggestedFollowUps).filter(isText),
    agentTitle: (isText(agentTitle) && agentTitle) || undefined,
  };
}

/** Reads the fields of each type of block. Null when a field is missing without which it can't be drawn. */
const READERS: { [Type in AnswerBlock['type']]: (block: Fields) => Omit<Block<Type>, 'type'> | null } = {
  metrics: (block) =>
    withItems(
      objectsOf(block.items)
        .filter(({ value }) => text(value))
        .map(({ label, value, delta, source, claimId }) => ({
          label: text(label),
          value: text(value),
          delta: isObject(delta)
            ? { direction: text(delta.direction), good: delta.good === true, value: text(delta.value) }
            : undefined,
          source: text(source),
          claimId: text(claimId),
        })),
    ),
  // Each row is rebuilt with just the keys of the columns: with the one column `a`, the row { a:
  // 1, b: 2 } becomes { a: "1" }. A signal that is no text becomes an empty one instead of being
  // dropped, since signals belong to rows by their index.
  table: ({ title, rows, signals, source, truncated, ...block }) => {
    const columns = objectsOf(block.columns).map(({ key, label, align }) => ({
      key: text(key),
      label: text(label),
      align: text(align),
    }));
    if (!columns.length) return null;
    return {
      title: text(title),
      columns,
      rows: listOf(rows).map((row) =>
        Object.fromEntries(columns.map(({ key }) => [key, text(fields(row)[key])])),
      ),
      signals: Array.isArray(signals) ? signals.map(text) : undefined,
      source: text(source),
      truncated: isObject(truncated)
        ? { shown: text(truncated.shown), total: text(truncated.total) }
        : undefined,
    };
  },
  limits: ({ kind, message, alternative }) =>
    text(message) ? { kind: text(kind), message: text(message), alternative: text(alternative) } : null,
  assumptions: ({ items }) =>
    withItems(
      objectsOf(items).map(({ label, value, source }) => ({
        label: text(label),
        value: text(value),
        source: text(source),
      })),
    ),
  actions: ({ items }) =>
    withItems(
      objectsOf(items)
        .filter(({ label }) => text(label))
        .map(({ label, prompt, deepLink }) => ({
          label: text(label),
          prompt: text(prompt),
          deepLink: text(deepLink),
        })),
    ),
  investigation: ({ title, status, openedBy, assignedTo }) =>
    text(title)
      ? { title: text(title), status: text(status), openedBy: text(openedBy), assignedTo: text(assignedTo) }
      : null,
};

/**
 * The readers above may use this although it is declared after them, because they run only once
 * the module has loaded.
 */
const withItems = <Entry>(items: Entry[]) => (items.length ? { items } : null);

const warned = new Set<string>();

function skip(type: string, why: string): null {
  if (!warned.has(type)) console.warn(`[copilot] answer block type "${type}" ${why} — not rendered`);
  warned.add(type);
  return null;
}

/** Checks a block that came from the service. Answers null, with one warning per type, for a block that the app can't draw. */
export function readBlock(block: unknown): AnswerBlock | null {
  const type = text(fields(block).type);
  // `Object.hasOwn` keeps inherited names such as "toString" from passing as types. The vocabulary
  // has the same keys as `READERS`, so the lookup below finds a reader.
  if (!Object.hasOwn(RENDER_VOCABULARY, type)) return skip(type, 'is not in RENDER_VOCABULARY');
  const read = READERS[type as AnswerBlock['type']](fields(block));
  return read ? ({ type, ...read } as AnswerBlock) : skip(type, 'lacks what it needs');
}
