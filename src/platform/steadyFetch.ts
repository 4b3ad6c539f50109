/** For the backend's client. A phone needs none of its own. */
export const steadyFetch: typeof fetch | undefined = undefined;
