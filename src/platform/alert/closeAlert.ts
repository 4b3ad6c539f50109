/** Does nothing on a phone, where an app can't close its alert. */
export function closeAlert() {}
