import { PixelRatio } from 'react-native';
import { sumBy } from '@/ui/amounts/sums';

/** Reads the few kinds of markdown that the assistant writes. Everything else, links too, is shown as plain text. */
interface Segment {
  text: string;
  bold?: true;
  italic?: true;
  code?: true;
}

type Align = 'left' | 'right' | 'center';

export interface Table {
  header: string[];
  align: Align[];
  rows: string[][];
  widths: number[];
}

export type Item =
  | { kind: 'table'; table: Table }
  | { kind: 'gap' }
  | { kind: 'heading'; level: number; text: string }
  | { kind: 'row'; marker: string; text: string }
  | { kind: 'line'; text: string };

// A star beside a letter or digit multiplies, and so does one before a blank and a digit: 165*95*85, 2 * 3 * 4.
const RUNS = /(\*\*[^*]+\*\*|__[^_]+__|`[^`]+`|(?<!\w)\*(?! \d)[^*\n]+\*(?!\w))/;

export function parseInline(line: string): Segment[] {
  // `split` with a captured group puts the matches at the odd places.
  const segments = line.split(RUNS).flatMap((text, index): Segment[] => {
    if (index % 2 === 0) return text ? [{ text }] : [];
    if (text.startsWith('**') || text.startsWith('__')) return [{ text: text.slice(2, -2), bold: true }];
    return [{ text: text.slice(1, -1), ...(text.startsWith('`') ? { code: true } : { italic: true }) }];
  });
  return segments.length ? segments : [{ text: line }];
}

const splitCells = (line: string): string[] =>
  line
    .trim()
    .replace(/^\|/, '')
    .replace(/(?<!\\)\|$/, '')
    .split(/(?<!\\)\|/)
    .map((cell) => cell.replaceAll('\\|', '|').trim());

function alignOf(separator: string): Align {
  if (!separator.endsWith(':')) return 'left';
  return separator.startsWith(':') ? 'center' : 'right';
}

/** A column's width, estimated from its longest text and the phone's letter size so that a table lays out in one pass. */
export function columnWidth(lengths: number[], padding: number, least: number, most: number): number {
  const longest = lengths.reduce((a, b) => Math.max(a, b), 0);
  const width = Math.ceil(longest * 7.2 * PixelRatio.getFontScale()) + padding;
  return Math.min(Math.max(width, least), most);
}

const isTableLine = (line = '') => line.trimStart().startsWith('|');
const isSeparator = (line = '') =>
  isTableLine(line) && splitCells(line).every((cell) => /^:?-+:?$/.test(cell));
const visibleLength = (cell = '') => sumBy(parseInline(cell), ({ text }) => text.length);

function tableOf([head = '', separator = '', ...body]: string[]): Table {
  const header = splitCells(head);
  const fitted = (line: string) => {
    const cells = splitCells(line);
    return header.map((_, column) => cells[column] ?? '');
  };
  const rows = body.map(fitted);
  const lengthsIn = (column: number) => [header, ...rows].map((row) => visibleLength(row[column]));
  const widths = header.map((_, column) => columnWidth(lengthsIn(column), 18, 56, 240));
  return { header, align: fitted(separator).map(alignOf), rows, widths };
}

function lineOf(source: string): Item {
  const line = source.trimEnd();
  if (!line) return { kind: 'gap' };
  const [, marks, title = ''] = /^(#{1,3})\s+(.*)/s.exec(line) ?? [];
  if (marks) return { kind: 'heading', level: marks.length, text: title };
  const [row, number, text = ''] = /^\s*(?:[-*•]|(\d+)[.)])\s+(.*)/s.exec(line) ?? [];
  return row ? { kind: 'row', marker: number ? `${number}.` : '•', text } : { kind: 'line', text: line };
}

export function parseMarkdown(text: string): Item[] {
  const lines = text.replaceAll('\r', '').split('\n');
  const items: Item[] = [];
  for (let first = 0, next = 1; first < lines.length; first = next++) {
    if (isTableLine(lines[first]) && isSeparator(lines[next])) {
      while (isTableLine(lines[next])) next++;
      items.push({ kind: 'table', table: tableOf(lines.slice(first, next)) });
    } else items.push(lineOf(lines[first] ?? ''));
  }
  return items;
}
