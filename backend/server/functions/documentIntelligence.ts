import { isId } from '../assistant/replies';
import { extract } from '../documents/extraction';
import { NotPosted, postDocument } from '../documents/posting';
import type { ServerlessFunction } from '../service';

const refuse = (error: string, status = 400) => Response.json({ success: false, error }, { status });

/** Reads a document again, or posts a reviewed one. */
export const documentIntelligence: ServerlessFunction = async (request, { db }) => {
  const { document_id, action } = await request.json().catch(() => ({}));
  if (!isId(document_id)) return refuse('Document not found', 404);
  if (action === 'reprocess') return Response.json({ success: await extract(db, document_id) });
  if (action !== 'post') return refuse('Unknown action');
  try {
    return Response.json({ success: true, ...(await postDocument(db, document_id)) });
  } catch (error) {
    if (error instanceof NotPosted) return refuse(error.message, 422);
    throw error;
  }
};
