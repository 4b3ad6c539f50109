import { supabase } from '@/app/backend/client';
import { abortAfter } from '@/app/backend/requests';

const ANSWER_MS = 15_000;

/** Asks one of the backend's procedures that write nothing. Throws its refusal, or that it took too long. */
export const readProcedure = (name: string, params: object) =>
  abortAfter(ANSWER_MS, async (signal) => {
    const { data } = await supabase.rpc(name, params).abortSignal(signal).throwOnError();
    return data;
  });
