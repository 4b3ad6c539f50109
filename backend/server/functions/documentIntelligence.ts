import { extract } from '../documents/extraction';
import type { ServerlessFunction } from '../service';

const refuse = (error: string, status = 400) => Response.json({ success: false, error }, { status });

/** Reads a document again, or posts a reviewed one. */
export const documentIntelligence: ServerlessFunction = async (request, { db }) => {
  const { document_id, action } = await request.json().catch(() => ({}));
  if (!/^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(document_id))
    return refuse('Document not found', 404);
  if (action === 'reprocess') return Response.json({ success: await extract(db, document_id) });
  if (action !== 'post') return refuse('Unknown action');
  try {
    const [posted] = await db.query('select post_document($1) as reply', [document_id]);
    return Response.json(posted?.reply);
  } catch (error) {
    const { code = '', message } = error as Error & { code?: string };
    if (code === '23505') return refuse('A colleague was billing at the same moment. Please try again.', 409);
    // Its own refusals, and fields that are no date or number.
    if (code === 'P0001' || code.startsWith('22')) return refuse(message, 422);
    throw error;
  }
};
