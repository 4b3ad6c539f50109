/** The `fetch` that the backend's client uses. Phones use the standard one; see `steadyFetch.web.ts`. */
export const steadyFetch: typeof fetch | undefined = undefined;
