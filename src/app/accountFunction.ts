import { SUPABASE_URL } from './backend';
import { withTimeout } from './requests';

interface Reply {
  ok: boolean;
  status: number;
  body: { success?: unknown; error?: unknown; userId?: string; bound?: unknown };
}

/** Asks the backend's account function about the employee whose ID token goes along, the only credential it takes. */
export async function askAccountFunction(
  token: string,
  question: Record<string, string>,
  limit: number,
  label: string,
): Promise<Reply> {
  const response = await withTimeout(
    fetch(`${SUPABASE_URL}/functions/v1/create-cognito-user`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: JSON.stringify(question),
    }),
    limit,
    label,
  );
  const body = (await response.json().catch(() => null)) ?? {};
  return { ok: response.ok, status: response.status, body };
}
