/*
 * Reads a kept file or a blob address into bytes through `readBlob`.
 */
import { readBlob } from './browserFiles';
import type * as Native from './readFile';

export const readFile: typeof Native.readFile = async (address) =>
  new Uint8Array(await (await readBlob(address)).arrayBuffer());
