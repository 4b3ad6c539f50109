/*
 * Sets the `buffer` package's `Buffer` as a global, unless one exists.
 */
import { Buffer } from 'buffer';

globalThis.Buffer ??= Buffer as unknown as typeof globalThis.Buffer;
