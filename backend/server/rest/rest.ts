/*
 * Answers a request on a table or procedure: it picks the reader, the writer or the procedure
 * call, and turns a thrown error into an answer through errorAnswer. The catalogue is read when
 * first needed and then shared between requests as one promise. When a refusal may come from an
 * outdated catalogue, handle drops it and tries the request once more.
 */
import type { Database } from '../postgres/database';
import { answerRows } from './answerRows';
import { callProcedure } from './callProcedure';
import { type Catalog, readCatalog, type Table } from './catalog';
import { type Answer, errorAnswer, RestError } from './errors';
import { applyQuery, planRead } from './readPlan';
import { Parameters } from './readSql';
import { preferences, type RestRequest, readingPart, wantsOneRow } from './request';
import { parseSelection } from './selection';
import { writeTable } from './writeTable';

/** Refusals that a table, key or procedure made since the catalogue was read can explain. */
const UNKNOWN = ['PGRST200', 'PGRST202', 'PGRST204', 'PGRST205'];

/** Tables and procedures for the client library. */
export class Rest {
  private catalog?: Promise<Catalog>;

  constructor(private readonly db: Database) {}

  async handle(request: RestRequest): Promise<Answer> {
    try {
      const known = this.catalog;
      try {
        // The await matters: without it a rejection would pass by both catch blocks.
        return await this.answer(request);
      } catch (error) {
        // Only a catalogue that was there before this request can be outdated; otherwise the
        // refusal stands.
        if (!known || !(error instanceof RestError) || !UNKNOWN.includes(error.code)) throw error;
        this.catalog = undefined;
        return await this.answer(request);
      }
    } catch (error) {
      return errorAnswer(error);
    }
  }

  private async answer(request: RestRequest): Promise<Answer> {
    this.catalog ??= readCatalog(this.db);
    const catalog = await this.catalog.catch((error) => {
      // A failed read is not kept, or later requests would get the same rejection.
      this.catalog = undefined;
      throw error;
    });
    const { path, method, headers } = request;
    // Reads name their schema in one header and other methods in another; no header means
    // `public`.
    const schema = headers.get(method === 'GET' || method === 'HEAD' ? 'accept-profile' : 'content-profile');
    if ((schema ?? 'public') !== 'public') throw new RestError(406, 'PGRST106', `Invalid schema: ${schema}`);
    if (path.startsWith('rpc/')) return callProcedure(this.db, catalog, path.slice(4), request);
    const table = catalog.tables.get(path);
    if (!table) {
      throw new RestError(404, 'PGRST205', `Could not find the table 'public.${path}' in the schema cache`);
    }
    if (method !== 'GET' && method !== 'HEAD') return writeTable(this.db, catalog, table, request);
    return readTable(this.db, catalog, table, request);
  }
}

function readTable(db: Database, catalog: Catalog, table: Table, request: RestRequest): Promise<Answer> {
  // With `||` instead of `??`, an empty `select=` also means all columns.
  const plan = planRead(catalog, table, parseSelection(request.query.get('select') || '*'));
  applyQuery(plan, readingPart(request, ['select']));
  return answerRows(db, plan, new Parameters(), {
    oneRow: wantsOneRow(request),
    count: !!preferences(request).count,
    countOnly: request.method === 'HEAD',
  });
}
