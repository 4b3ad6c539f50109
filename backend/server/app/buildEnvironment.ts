import type { Settings } from '@/app/settings';

/** The environment in which a build takes these settings: `supabaseUrl` travels as EXPO_PUBLIC_SUPABASE_URL. */
export function buildEnvironment(settings: Partial<Settings>): Record<string, string> {
  return Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [
      `EXPO_PUBLIC_${name.replace(/[A-Z]/g, (letter) => `_${letter}`).toUpperCase()}`,
      value,
    ]),
  );
}
