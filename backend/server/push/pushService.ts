import type { Service, Services } from '../service';

export const PUSH_PREFIX = '/push';

export interface Push {
  /** An employee's e-mail address, or the part before the @. */
  to: string;
  title: string;
  body: string;
  category?: string;
  /** What kind of record `entityId` names: an assignment can be of a customer or of a session. */
  entityType?: string;
  entityId?: string;
}

type Listener = ReadableStreamDefaultController<string>;

/** Pages that are open, by the token that they have registered. */
const listening = new Map<string, Set<Listener>>();

/**
 * Tells an employee something, as the hosted services do when it happens: a new row of the inbox, and a push to every active
 * registration. Pages take the place of phones and listen here.
 */
export const pushService: Service = {
  prefix: PUSH_PREFIX,
  async handle(request, services) {
    const { pathname, searchParams } = new URL(request.url);
    if (pathname.endsWith('/listen')) return listen(searchParams.get('token') ?? '');
    if (pathname.endsWith('/send') && request.method === 'POST') return send(await request.json(), services);
    return Response.json({ error: 'Unknown request' }, { status: 404 });
  },
};

function listen(token: string): Response {
  let own: Listener;
  const stream = new ReadableStream<string>({
    start(controller) {
      own = controller;
      listening.set(token, (listening.get(token) ?? new Set()).add(own));
      own.enqueue(': listening\n\n');
    },
    cancel() {
      listening.get(token)?.delete(own);
    },
  });
  return new Response(stream.pipeThrough(new TextEncoderStream()), {
    headers: { 'content-type': 'text/event-stream', 'cache-control': 'no-store' },
  });
}

async function send(push: Push, { db }: Services): Promise<Response> {
  const { to, title, body, category, entityType, entityId } = push;
  const [user] = await db.query<{ id: string; company_id: string; email: string }>(
    `select id, company_id, email from users where (email = $1 or split_part(email, '@', 1) = $1) and company_id is not null
     order by created_at limit 1`,
    [to],
  );
  if (!user) return Response.json({ error: `Nobody here is called ${to}.` }, { status: 404 });
  await db.query(
    `insert into inbox_items (company_id, user_id, type, title, message, entity_type, entity_id)
     values ($1, $2, $3, $4, $5, $6, $7)`,
    [user.company_id, user.id, category ?? 'info', title, body, entityType ?? null, entityId ?? null],
  );
  const tokens = await db.query<{ expo_push_token: string }>(
    'select expo_push_token from push_tokens where user_id = $1 and is_active',
    [user.id],
  );
  const event = `data: ${JSON.stringify({ title, body, data: { category, entityType, entityId }, channel: 'default' })}\n\n`;
  const reached = tokens.flatMap(({ expo_push_token }) => [...(listening.get(expo_push_token) ?? [])]);
  for (const listener of reached) listener.enqueue(event);
  return Response.json({ email: user.email, reached: reached.length });
}
