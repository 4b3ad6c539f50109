import { createClient, RealtimeClient } from '@supabase/supabase-js';
import { steadyFetch } from '@/platform/steadyFetch';
import { setting } from '../settings';
import { listenerSet } from './listeners';

export const SUPABASE_URL = setting('supabaseUrl');
const publishableKey = setting('supabaseAnonKey');

if (SUPABASE_URL && publishableKey) {
  console.log('✅ Supabase configured for:', SUPABASE_URL);
} else {
  console.warn('Missing Supabase configuration. Database operations will not work.');
  console.warn('Set EXPO_PUBLIC_SUPABASE_URL and EXPO_PUBLIC_SUPABASE_ANON_KEY.');
}

const key = publishableKey || 'placeholder';

const answers = listenerSet();
/** Calls back whenever the backend has answered anything. Returns the function that ends this. */
export const onAnswer = answers.subscribe;

const heardFetch: typeof fetch = async (input, init) => {
  const answer = await (steadyFetch ?? fetch)(input, init);
  answers.tell();
  return answer;
};

/**
 * The one client for tables, procedures, functions, storage and row changes. It carries the publishable key only and never
 * a user session: who is asking travels as the company and user ids below.
 */
export const supabase = createClient(SUPABASE_URL || 'https://placeholder.supabase.co', key, {
  // A fixed token: otherwise the library would start a sign-in of its own, and requests would wait for it.
  accessToken: async () => key,
  // Android has no time limit of its own for a request.
  db: { timeout: 30_000 },
  global: { fetch: heardFetch },
});

// The library would repeat a failed read for seven seconds before it reports the failure. Reads that need a second try ask for it.
supabase['rest'].retry = false;

if (SUPABASE_URL && publishableKey && publishableKey !== 'placeholder') connectRealtime();

/** Row changes come from the hosted project's own host, which can differ from the address of everything else. */
function connectRealtime() {
  const host = setting('realtimeHost') || new URL(SUPABASE_URL).host;
  const protocol = SUPABASE_URL.startsWith('http:') ? 'ws' : 'wss';
  supabase.realtime = new RealtimeClient(`${protocol}://${host}/realtime/v1`, {
    params: { apikey: publishableKey, eventsPerSecond: 10 },
    timeout: 10_000,
  });
  void supabase.realtime.setAuth(publishableKey);
}

let companyId: string | null = null;
let userId: string | null = null;

export function setCompanyContext(id: string) {
  companyId = id;
  console.log('Company context set:', id);
}

export function setUserContext(id: string) {
  userId = id;
  console.log('User context set:', id);
}

export function clearCompanyContext() {
  companyId = null;
}

export function clearUserContext() {
  userId = null;
}

export const getCurrentCompanyId = () => companyId;
export const getCurrentUserId = () => userId;
export const hasCompanyAccess = () => companyId !== null;

/** No screen uses it yet. */
export async function testSupabaseConnection(): Promise<boolean> {
  try {
    const { error } = await supabase.from('companies').select('count').limit(1);
    if (error) {
      console.error('Supabase connection test failed:', error.message);
      return false;
    }
    console.log('Supabase connection successful');
    return true;
  } catch (error) {
    console.error('Supabase connection error:', error);
    return false;
  }
}
