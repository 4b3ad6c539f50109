/** The key that the client carries to tables, row changes, buckets and functions. Anyone who has the app has it. */
export const publishableKey = process.env.VORKA_PUBLISHABLE_KEY || 'vorka-local-publishable-key';

/** The answer to a request without the right key, or nothing when the key is right. */
export function refuseWithoutKey(request: Request): Response | undefined {
  const key = request.headers.get('apikey') ?? new URL(request.url).searchParams.get('apikey');
  if (key === publishableKey) return undefined;
  const message = key ? 'Invalid API key' : 'No API key found in request';
  return Response.json({ message }, { status: 401 });
}
