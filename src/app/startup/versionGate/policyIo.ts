import AsyncStorage from '@react-native-async-storage/async-storage';
import { abortAfter } from '@/app/backend/requests';
import { type PolicyIo, resolvePolicyUrl } from './policy';

const POLICY_CACHE_KEY = 'vorka.versionPolicy.v1';
const FETCH_TIMEOUT_MS = 5000;

/** The maker's web host and the phone's storage. */
export const policyIo: PolicyIo = {
  fetchPolicyText: () =>
    abortAfter(FETCH_TIMEOUT_MS, async (signal) => {
      const response = await fetch(resolvePolicyUrl(), { headers: { 'Cache-Control': 'no-cache' }, signal });
      if (!response.ok) throw new Error(`version policy HTTP ${response.status}`);
      return response.text();
    }),
  readCachedText: () => AsyncStorage.getItem(POLICY_CACHE_KEY),
  writeCachedText: (text) => AsyncStorage.setItem(POLICY_CACHE_KEY, text),
};
