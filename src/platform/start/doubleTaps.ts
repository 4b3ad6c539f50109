/** Only browsers have the filter; see `doubleTaps.web.ts`. */
export function keepDoubleTapsTogether() {}
