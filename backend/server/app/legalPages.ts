/*
 * Answers requests below one prefix with a minimal HTML page whose title is looked up by the rest
 * of the path, or with a 404.
 */
import type { Service } from '../service';

export const LEGAL_PREFIX = '/legal';

const PAGES = new Map([
  ['privacy', 'Privacy Policy'],
  ['terms', 'Terms of Service'],
  ['data-deletion', 'How deletion works'],
]);

/** Stands in for the legal pages on the maker's website, to which the app links. */
export const legalPages: Service = {
  prefix: LEGAL_PREFIX,
  async handle(request) {
    // The extra 1 drops the slash: `/legal/privacy` leaves `privacy`. A bare `/legal` leaves
    // nothing, finds no title and ends in the 404.
    const title = PAGES.get(new URL(request.url).pathname.slice(LEGAL_PREFIX.length + 1));
    if (!title) return new Response('Not found', { status: 404 });
    const page = `<!doctype html><meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="font-family:system-ui;margin:2rem"><h1>${title}</h1><p>The maker's page stands here in production.</p>`;
    return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });
  },
};
