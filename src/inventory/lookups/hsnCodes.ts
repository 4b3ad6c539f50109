import { supabase } from '@/app/backend/client';
import { quotableSearchText } from '@/app/backend/searchText';

/** A row of `hsn_codes`, the tax codes that all companies share. */
export interface HsnCodeRecord {
  id: string;
  code: string;
  description: string;
  chapter: string | null;
  chapter_name: string | null;
  gst_rate: number | null;
  unit: string | null;
  /** 1 for a chapter, higher for finer headings. */
  level: number;
  full_path: string;
}

const codes = () =>
  supabase
    .from('hsn_codes')
    .select('id, code, description, chapter, chapter_name, gst_rate, unit, level, full_path:code');

async function answerOf<Data>(request: PromiseLike<{ data: Data; error: unknown }>, logAs: string) {
  const { data, error } = await request;
  if (!error) return data;
  console.error(logAs, error);
  throw error;
}

/** Codes by number or description; the chapters while fewer than two characters are typed. Throws when it can't be read. */
export async function searchHSNCodes(query = '', limit = 50): Promise<HsnCodeRecord[]> {
  // The procedure compares the text as it stands, so quotes around it would hide every code.
  const typed = quotableSearchText(query.replace(/["\\]/g, ''));
  const found =
    typed.length >= 2
      ? answerOf(
          supabase.rpc('search_hsn_codes', { p_query: typed, p_limit: limit }),
          'Error searching HSN codes:',
        )
      : answerOf(codes().eq('level', 1).order('code').limit(limit), 'Error fetching HSN chapters:');
  return (await found) ?? [];
}

/** No screen uses it yet. Null when there is no such code. Throws when it can't be read. */
export const getHSNByCode = (code: string): Promise<HsnCodeRecord | null> =>
  answerOf(codes().eq('code', code).maybeSingle(), 'Error fetching HSN code:');
