import { SUPABASE_URL } from '../backend/client';
import { requestJson } from '../backend/jsonRequest';

interface Answer {
  success: unknown;
  error: unknown;
  userId: string;
  bound: unknown;
}

/** Asks the backend's account function about the employee whose ID token goes along, the only credential it takes. */
export const askAccountFunction = (
  token: string,
  question: Record<string, string>,
  limit: number,
  label: string,
) =>
  requestJson<Answer>(
    `${SUPABASE_URL}/functions/v1/create-cognito-user`,
    {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body: JSON.stringify(question),
    },
    limit,
    label,
  );
