/** The joined row, which the backend answers as an object or as a list of one. */
export const oneOf = <Row>(joined: Row | Row[] | null | undefined): Row | null =>
  (Array.isArray(joined) ? joined[0] : joined) ?? null;
