import { RestError } from './errors';

/** Reads the small languages of a request's query string from left to right. */
export class Scanner {
  private position = 0;

  constructor(
    private readonly text: string,
    private readonly what: string,
  ) {}

  get atEnd() {
    return this.position === this.text.length;
  }

  fail(): never {
    const found = this.atEnd ? 'unexpected end of input' : `unexpected "${this.text[this.position]}"`;
    const place = `(line 1, column ${this.position + 1})`;
    throw new RestError(400, 'PGRST100', `"failed to parse ${this.what} (${this.text})" ${place}`, found);
  }

  /** Takes the text if it comes next. */
  take(expected: string): boolean {
    const next = this.text.startsWith(expected, this.position);
    if (next) this.position += expected.length;
    return next;
  }

  /** Takes what a sticky pattern matches here. */
  match(pattern: RegExp): RegExpExecArray | null {
    pattern.lastIndex = this.position;
    const found = pattern.exec(this.text);
    if (found) this.position = pattern.lastIndex;
    return found;
  }

  rest(): string {
    const rest = this.text.slice(this.position);
    this.position = this.text.length;
    return rest;
  }

  /** Text in double quotes, in which a backslash keeps the next character. */
  quoted(): string | undefined {
    if (this.text[this.position] !== '"') return undefined;
    const found = this.match(/"((?:[^"\\]|\\.)*)"/sy) ?? this.fail();
    return found[1]?.replace(/\\(.)/gs, '$1');
  }

  name(): string {
    return this.quoted() ?? this.match(/[\p{L}\p{N}_$]+/uy)?.[0] ?? this.fail();
  }

  /** Items with commas between them, up to the closing bracket. */
  itemsInBrackets<T>(item: () => T): T[] {
    const items: T[] = [];
    if (this.take(')')) return items;
    do items.push(item());
    while (this.take(','));
    if (!this.take(')')) this.fail();
    return items;
  }

  /** Items with commas between them, up to the end of the text. */
  itemsToEnd<T>(item: () => T): T[] {
    const items: T[] = [];
    do items.push(item());
    while (this.take(','));
    if (!this.atEnd) this.fail();
    return items;
  }
}
