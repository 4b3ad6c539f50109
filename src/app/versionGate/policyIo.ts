import AsyncStorage from '@react-native-async-storage/async-storage';
import { type PolicyIo, resolvePolicyUrl } from './policy';

const POLICY_CACHE_KEY = 'vorka.versionPolicy.v1';
const FETCH_TIMEOUT_MS = 5000;

/** The maker's web host and the phone's storage. */
export const policyIo: PolicyIo = {
  async fetchPolicyText() {
    const ending = new AbortController();
    const timer = setTimeout(() => ending.abort(), FETCH_TIMEOUT_MS);
    try {
      const response = await fetch(resolvePolicyUrl(), {
        headers: { 'Cache-Control': 'no-cache' },
        signal: ending.signal,
      });
      if (!response.ok) throw new Error(`version policy HTTP ${response.status}`);
      return await response.text();
    } finally {
      clearTimeout(timer);
    }
  },
  readCachedText: () => AsyncStorage.getItem(POLICY_CACHE_KEY),
  writeCachedText: (text) => AsyncStorage.setItem(POLICY_CACHE_KEY, text),
};
