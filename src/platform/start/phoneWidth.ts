/** The app fills a phone's screen; see `phoneWidth.web.ts`. */
export function keepPhoneWidth() {}
