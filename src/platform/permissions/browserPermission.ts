import type { Permission } from './permission';

/** What a browser has decided, without asking the user. Not every browser tells. */
export async function browserPermission(name: 'camera' | 'geolocation'): Promise<Permission> {
  try {
    const { state } = await navigator.permissions.query({ name });
    return ({ granted: 'granted', prompt: 'refused', denied: 'blocked' } as const)[state];
  } catch {
    return 'refused';
  }
}
