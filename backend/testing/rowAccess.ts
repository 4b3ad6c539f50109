import type { Service } from '../server/service';

/** Lets a test write and read rows past the client. */
export const rowAccess: Service = {
  prefix: '/testing',
  async handle(request, { db }) {
    const { sql, params, table, rows } = await request.json();
    try {
      if (table) await db.insert(table, rows);
      // Several statements answer no rows.
      return Response.json((!table && (await db.query(sql, params))) || []);
    } catch (error) {
      const { message, detail } = error as Error & { detail?: string };
      return new Response([message, detail].filter(Boolean).join(': '), { status: 400 });
    }
  },
};
