/** Only browsers have this filter; see `doubleTaps.web.ts`. On a phone `App` asks `isLateTap`. */
export function keepDoubleTapsTogether() {}
