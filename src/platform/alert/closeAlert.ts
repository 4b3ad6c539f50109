/** A phone closes its alert only for the next one, or at a press. */
export function closeAlert() {}
