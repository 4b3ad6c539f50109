/*
 * Writes the SQL that reads a plan's rows, with filter values kept apart as numbered parameters.
 * rowsSql and embedSql call each other down the tree of embeds, so nested tables become subqueries
 * of one statement. They append to one Parameters object, whose values have to be sent along with
 * the finished text, since the numbers in it are positions in that list. Nothing here runs a
 * query.
 */
import { identifier } from '../postgres/identifier';
import { type Condition, comparisons, type Filter, type OrderTerm, parseList } from './conditions';
import { RestError } from './errors';
import { type EmbedPlan, embedNamed, type ReadPlan } from './readPlan';

/** The values that a statement refers to as $1, $2 … */
export class Parameters {
  readonly values: string[] = [];

  /**
   * Numbers start at 1 and follow the order of the calls. A value added twice gets two numbers.
   */
  add(value: string): string {
    this.values.push(value);
    return `$${this.values.length}`;
  }
}

/** Where rows come from: the plan's table, unless a write or a procedure has made them. */
export function tableSource(plan: ReadPlan): string {
  return `public.${identifier(plan.table.name)}`;
}

/** The rows that a plan asks for, with the embedded ones inside. */
export function rowsSql(plan: ReadPlan, parameters: Parameters, source = tableSource(plan), link?: string) {
  const alias = identifier(plan.alias);
  const columns = plan.columns.map(({ name, alias: label }) =>
    name === '*' ? `${alias}.*` : `${alias}.${identifier(name)} as ${identifier(label ?? name)}`,
  );
  // An embed with nothing selected, as in `customers!inner()`, gives no column, but whereSql still
  // filters by it.
  const embeds = plan.embeds
    .filter(({ plan: { columns, embeds } }) => columns.length + embeds.length > 0)
    .map((embed) => `${embedSql(embed, alias, parameters)} as ${identifier(embed.label)}`);
  const order = plan.order.map((term) => orderSql(plan, term));
  const page = [
    `from ${source} as ${alias}`,
    whereSql(plan, parameters, link),
    order.length ? `order by ${order.join(', ')}` : '',
    `limit ${plan.limit} offset ${plan.offset}`,
  ].join(' ');
  // Both forms below use the same alias, so this list fits the table as well as the page already
  // cut.
  const selected = [...columns, ...embeds].join(', ');
  // The database would work out the embeds of the rows that it skips, too: the later a batch, the dearer.
  return plan.offset && embeds.length
    ? `select ${selected} from (select ${alias}.* ${page}) as ${alias}`
    : `select ${selected} ${page}`;
}

/**
 * Leaves out limit and offset, so it counts what fits the conditions and not just one page.
 */
export function countSql(plan: ReadPlan, parameters: Parameters, source = tableSource(plan)): string {
  return `select count(*) from ${source} as ${identifier(plan.alias)} ${whereSql(plan, parameters)}`;
}

/** A subquery for each row: the database runs it for the rows answered only, after it has sorted and cut. */
function embedSql({ relation, plan }: EmbedPlan, parent: string, parameters: Parameters): string {
  const rows = rowsSql(plan, parameters, undefined, relation.link(parent, identifier(plan.alias)));
  // Without a matching row the single form gives null, while coalesce turns the null of an empty
  // json_agg into `[]`.
  return relation.single
    ? `(select row_to_json(embedded_) from (${rows}) embedded_)`
    : `(select coalesce(json_agg(embedded_), '[]') from (${rows}) embedded_)`;
}

export function whereSql(plan: ReadPlan, parameters: Parameters, link?: string): string {
  const conditions = plan.conditions.map((condition) => conditionSql(plan, condition, parameters));
  for (const { inner, relation, plan: child } of plan.embeds) {
    // Filters on an embed that is not inner only narrow what appears inside the row. An inner one
    // also drops the parent rows that have no match.
    if (!inner) continue;
    const childLink = relation.link(identifier(plan.alias), identifier(child.alias));
    const where = whereSql(child, parameters, childLink);
    conditions.push(`exists (select from ${tableSource(child)} as ${identifier(child.alias)} ${where})`);
  }
  if (link) conditions.push(link);
  return conditions.length ? `where ${conditions.join(' and ')}` : '';
}

function conditionSql(plan: ReadPlan, condition: Condition, parameters: Parameters): string {
  const not = condition.negated ? 'not ' : '';
  if ('operator' in condition) return not + filterSql(plan, condition, parameters);
  // The brackets keep a group whole beside its neighbours: `or=(a.eq.1,b.is.null)` takes the form
  // `((t.a = $1) or (t.b is null))`. An empty group counts as true.
  const parts = condition.conditions.map((part) => conditionSql(plan, part, parameters));
  return `${not}(${parts.join(` ${condition.joinedBy} `) || 'true'})`;
}

const isValues = ['null', 'not_null', 'true', 'false', 'unknown'];

function filterSql(plan: ReadPlan, { column, operator, value }: Filter, parameters: Parameters): string {
  const field = `${identifier(plan.alias)}.${identifier(column)}`;
  if (operator === 'is') {
    const word = value.toLowerCase();
    // The word becomes part of the statement and not a parameter, so only those in isValues may
    // pass; `not_null` turns into `not null`.
    if (isValues.includes(word)) return `(${field} is ${word.replace('_', ' ')})`;
    throw new RestError(400, 'PGRST100', `"failed to parse filter (is.${value})" (line 1, column 4)`);
  }
  // The whole list travels as one array parameter: `(1,2)` becomes `{"1","2"}`. An empty list
  // matches no row.
  if (operator === 'in') return `(${field} = any (${parameters.add(arrayLiteral(parseList(value)))}))`;
  const text = operator === 'like' || operator === 'ilike' ? value.replaceAll('*', '%') : value;
  return `(${field} ${comparisons[operator]} ${parameters.add(text)})`;
}

/**
 * Quoting every member keeps commas, braces and the word NULL as plain text.
 */
function arrayLiteral(members: string[]): string {
  return `{${members.map((member) => `"${member.replace(/[\\"]/g, '\\$&')}"`).join(',')}}`;
}

function orderSql(plan: ReadPlan, { embed, column, direction, nulls }: OrderTerm): string {
  const suffix = `${direction}${nulls ? ` nulls ${nulls}` : ''}`;
  if (!embed) return `${identifier(plan.alias)}.${identifier(column)} ${suffix}`;
  const { relation, plan: child } = embedNamed(plan, embed);
  // A sort key must be a single value for each row, so a relation that may hold several rows is
  // refused.
  if (!relation.single) {
    throw new RestError(400, 'PGRST118', `A related order on '${embed}' is not possible`);
  }
  const alias = identifier(child.alias);
  const link = relation.link(identifier(plan.alias), alias);
  return `(select ${alias}.${identifier(column)} from ${tableSource(child)} as ${alias} where ${link}) ${suffix}`;
}
