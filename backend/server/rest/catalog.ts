/*
 * Reads the tables, foreign keys and functions of the public schema with three queries and joins
 * them into one object. The queries name their result columns after the fields of the types here
 * and build lists as JSON, so a row serves as an object without conversion. A renamed field
 * therefore needs its SQL alias or JSON key renamed too.
 */
import type { Database } from '../postgres/database';

interface Column {
  name: string;
  /** The SQL of the default value. */
  default: string | null;
}

export interface Table {
  name: string;
  columns: Column[];
  /**
   * Empty for a view or a table without a primary key.
   */
  primaryKey: string[];
  /** Groups of columns that no two rows share. */
  uniqueKeys: string[][];
}

export interface ForeignKey {
  name: string;
  from: string;
  /**
   * Pairs with "referenced" by place: the first column here points to the first one there.
   */
  columns: string[];
  to: string;
  referenced: string[];
}

export interface Procedure {
  name: string;
  parameters: { name: string; type: string; optional: boolean }[];
  /**
   * Void is "nothing"; a composite type or record is "row", or "rows" when the function returns a
   * set; other types are "value" or "values" likewise.
   */
  answers: 'nothing' | 'value' | 'values' | 'row' | 'rows';
  /** The table whose rows it answers. */
  table: string | null;
  /** How long it may take, where it says so itself. */
  timeout: string | null;
}

/** What the database's own catalogue says of tables, keys and procedures. */
export interface Catalog {
  tables: Map<string, Table>;
  foreignKeys: ForeignKey[];
  procedures: Procedure[];
}

/**
 * Turns column numbers into names in the key's own order: a key on columns 3 and 1 lists column 3
 * first. Both arguments are SQL expressions.
 */
const columnNames = (numbers: string, table: string) => `(
  select json_agg(a.attname order by u.place)
  from unnest(${numbers}) with ordinality u(number, place)
  join pg_attribute a on a.attrelid = ${table} and a.attnum = u.number)`;

/**
 * Covers plain and partitioned tables, views and materialized views. A generated column gets no
 * default, though its expression is stored in the same place. Partial indexes and those on
 * expressions are left out, as they don't make plain columns unique across all rows.
 */
const tablesSql = `
  select c.relname as name,
    coalesce((select json_agg(json_build_object(
        'name', a.attname,
        'default', case when a.attgenerated = '' then pg_get_expr(d.adbin, d.adrelid) end) order by a.attnum)
      from pg_attribute a left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped), '[]') as columns,
    coalesce((select ${columnNames('k.conkey', 'c.oid')} from pg_constraint k
      where k.conrelid = c.oid and k.contype = 'p'), '[]') as "primaryKey",
    coalesce((select json_agg(${columnNames('i.indkey::int2[]', 'c.oid')}) from pg_index i
      where i.indrelid = c.oid and i.indisunique and i.indpred is null and i.indexprs is null), '[]') as "uniqueKeys"
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v', 'm')`;

/**
 * A constraint with a parent is a partition's copy of one on the partitioned table, so only the
 * parent's is listed.
 */
const foreignKeysSql = `
  select k.conname as name,
    f.relname as "from", ${columnNames('k.conkey', 'k.conrelid')} as columns,
    t.relname as "to", ${columnNames('k.confkey', 'k.confrelid')} as referenced
  from pg_constraint k join pg_class f on f.oid = k.conrelid join pg_class t on t.oid = k.confrelid
  where k.contype = 'f' and k.conparentid = 0 and k.connamespace = 'public'::regnamespace
  order by k.conname`;

/**
 * Defaults belong to the last parameters: with three parameters and one default, only i = 3
 * exceeds 3 - 1 and is optional. The doubled backslash reaches SQL as one, which makes the
 * underscore literal in the pattern. A setting "statement_timeout=5s" yields "5s".
 */
const proceduresSql = `
  select p.proname as name, r.relname as "table",
    (select substring(setting from '=(.*)') from unnest(p.proconfig) setting where setting like 'statement\\_timeout=%') as timeout,
    case
      when t.typname = 'void' then 'nothing'
      when t.typtype = 'c' or t.typname = 'record' then case when p.proretset then 'rows' else 'row' end
      else case when p.proretset then 'values' else 'value' end
    end as answers,
    coalesce((select json_agg(json_build_object(
        'name', coalesce(p.proargnames[i], ''),
        'type', format_type(p.proargtypes[i - 1], null),
        'optional', i > p.pronargs - p.pronargdefaults) order by i)
      from generate_series(1, p.pronargs) i), '[]') as parameters
  from pg_proc p join pg_type t on t.oid = p.prorettype left join pg_class r on r.oid = t.typrelid
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and t.typname <> 'trigger'`;

export async function readCatalog(db: Database): Promise<Catalog> {
  const [tables, foreignKeys, procedures] = await Promise.all([
    db.query<Table>(tablesSql),
    db.query<ForeignKey>(foreignKeysSql),
    db.query<Procedure>(proceduresSql),
  ]);
  // Names suffice as keys, since one schema can't hold two relations of the same name.
  return { tables: new Map(tables.map((table) => [table.name, table])), foreignKeys, procedures };
}
