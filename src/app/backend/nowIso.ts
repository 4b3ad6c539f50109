/** The present time, as a column takes it. */
export const nowIso = () => new Date().toISOString();
