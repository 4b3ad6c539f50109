import type * as Native from './readFile';

/** In a browser the address names an object of the page. */
export const readFile: typeof Native.readFile = async (address) =>
  new Uint8Array(await (await fetch(address)).arrayBuffer());
