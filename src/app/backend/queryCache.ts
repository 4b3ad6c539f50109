import { QueryClient } from '@tanstack/react-query';

/** A read fails at once without a network, and the screen says so. By default the library would wait silently. */
const networkMode = 'always';

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      retry: 2,
      refetchOnWindowFocus: false,
      // What has failed is read again once the network is back. What is never cached, such as the record that a form was opened with,
      // stays as it is.
      refetchOnReconnect: ({ state, gcTime }) => state.status === 'error' && gcTime > 0,
      networkMode,
    },
    mutations: { networkMode },
  },
});

/** The first word of the version policy's keys. The version gate draws nothing without its answers. */
export const VERSION_POLICY_KEY = 'version-policy';

/**
 * For a user who stays: empties the cache, and open screens read anew what they show. What is never cached, such as the record that a form
 * was opened with, stays.
 */
export const reloadQueryCache = () =>
  queryClient.resetQueries({
    predicate: ({ gcTime, queryKey }) => gcTime > 0 && queryKey[0] !== VERSION_POLICY_KEY,
  });

/** At the sign-out: removes everything that the user's screens have read. */
export function clearQueryCache() {
  queryClient.removeQueries({ predicate: (query) => query.queryKey[0] !== VERSION_POLICY_KEY });
  queryClient.getMutationCache().clear();
}
