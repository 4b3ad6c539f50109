import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { VERSION_POLICY_KEY } from '@/app/backend/queryCache';
import { buildNumber, isDevelopmentClient } from '@/platform/build';
import { type BlockedBuild, evaluateGate, parseBuildNumber, readCachedPolicy, refreshPolicy } from './policy';
import { policyIo } from './policyIo';

type VersionGateState =
  | { state: 'checking' }
  | { state: 'allowed' }
  | { state: 'blocked'; gate: BlockedBuild; rechecking: boolean; recheck: () => void };

const enabled = !isDevelopmentClient;
const installedBuild = parseBuildNumber(buildNumber);
if (enabled && installedBuild === null)
  console.warn(`[versionGate] build number "${buildNumber}" is not an integer; gate cannot evaluate`);

// The storage answers without network too, and a policy that can't be fetched is answered from there.
const always = { enabled, networkMode: 'always' } as const;

/** May this build run? Asked of the kept policy first, then of the live one at start and at each return to the app. */
export function useVersionGate(): VersionGateState {
  const cached = useQuery({
    ...always,
    queryKey: [VERSION_POLICY_KEY, 'cache'],
    queryFn: () => readCachedPolicy(policyIo),
    staleTime: Number.POSITIVE_INFINITY,
  });
  const live = useQuery({
    ...always,
    queryKey: [VERSION_POLICY_KEY, 'live'],
    queryFn: () => refreshPolicy(policyIo),
    staleTime: 0,
  });
  const { refetch } = live;

  useEffect(() => {
    if (!enabled) return;
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active') void refetch();
    });
    return () => listener.remove();
  }, [refetch]);

  if (!enabled) return { state: 'allowed' };
  const policy = live.data === undefined ? cached.data : live.data;
  if (policy === undefined) return { state: 'checking' };
  const gate = evaluateGate(policy, 'android', installedBuild);
  if (!gate.blocked) return { state: 'allowed' };
  return { state: 'blocked', gate, rechecking: live.isFetching, recheck: () => void refetch() };
}
