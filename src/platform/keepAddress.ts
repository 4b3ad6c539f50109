/** Only a browser has an address that can run ahead of the screen. */
export function keepAddress(_path: string) {}
