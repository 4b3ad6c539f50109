import type { Database } from '../postgres/database';
import type { Service } from '../service';

export const VERSION_POLICY_PATH = '/mobile/version-policy.json';

const documents = new WeakMap<Database, string>();

/**
 * The document that stops builds which are too old. Unlike in production, a PUT replaces it until the backend ends:
 *
 *     curl -X PUT --data '{"minimumAndroidBuild":2,"minimumIosBuild":0}' http://127.0.0.1:…/mobile/version-policy.json
 */
export const versionPolicy: Service = {
  prefix: VERSION_POLICY_PATH,
  async handle(request, { db }) {
    if (request.method === 'PUT') documents.set(db, await request.text());
    const document = documents.get(db) ?? JSON.stringify({ minimumAndroidBuild: 0, minimumIosBuild: 0 });
    return new Response(document, { headers: { 'content-type': 'application/json' } });
  },
};
