export const refusal = (status: number, error: string, reason?: string) =>
  Response.json({ error, ...(reason && { gate: { reason } }) }, { status });

/** The members of a request's JSON; none where it brings no object. */
export async function bodyOf(request: Request): Promise<Record<string, unknown>> {
  const body = await request.json().catch(() => null);
  return body && typeof body === 'object' ? body : {};
}

/** The database refuses any other text where it expects an id. */
export const isId = (text: string) => /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(text);
