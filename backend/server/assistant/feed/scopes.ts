/*
 * Defines which records the feed and the stories read, as scopes whose where gives the SQL
 * condition for a kind. Scopes for a record, an order or a customer carry an anchorId, which
 * reader.ask offers to the SQL as anchor_id; a domain's scope carries a first and last day
 * instead. A scope by itself grants no sight: the queries that run it check each kind's screen.
 */
import {
  DELIVERY,
  INVOICE,
  inPeriod,
  LEAD,
  LEAVE,
  ORDER,
  PURCHASE,
  QUOTE,
  RECEIPT,
  RECORD_KINDS,
  type RecordKind,
  standing,
} from '../recordKinds';
import { isId } from '../replies';
import { lastDays } from './periods';
import type { Reader } from './reader';
import type { Scope } from './records';

export interface Domain {
  /**
   * The subject id of the domain's post, by which domainStory and seesSubject find the domain
   * again.
   */
  anchor: string;
  name: string;
  title: string;
  category: string;
  /**
   * The order matters: the first kind with records leads the thread and supplies its sum and
   * state.
   */
  kinds: RecordKind[];
  list: [label: string, route: string];
}

/**
 * Domains nearer the top get the earlier places in the feed.
 */
export const DOMAINS: Domain[] = [
  {
    anchor: 'domain_sales',
    name: 'Sales',
    title: 'From lead to order',
    category: 'mybusiness_sales',
    kinds: [ORDER, QUOTE, LEAD],
    list: ['Open orders', '/sales/orders'],
  },
  {
    anchor: 'domain_delivery',
    name: 'Delivery',
    title: 'On the road',
    category: 'mybusiness_delivery',
    kinds: [DELIVERY],
    list: ['Open deliveries', 'Deliveries'],
  },
  {
    anchor: 'domain_finance',
    name: 'Finance',
    title: 'Money coming in',
    category: 'mybusiness_finance',
    kinds: [INVOICE, RECEIPT],
    list: ['Open invoices', '/finance/invoices'],
  },
  {
    anchor: 'domain_procurement',
    name: 'Purchasing',
    title: 'Goods on order',
    category: 'mybusiness_purchasing',
    kinds: [PURCHASE],
    list: ['Open purchase orders', '/purchasing/orders'],
  },
  {
    anchor: 'domain_people',
    name: 'People',
    title: 'Time off in the team',
    category: 'mybusiness_hr',
    kinds: [LEAVE],
    list: ['Open leave requests', 'LeaveList'],
  },
];

/**
 * Today is counted, so the period begins 29 days before it.
 */
export const RECENT_DAYS = 30;

/** The records of a domain from the last 30 days, so that a long history doesn't slow the feed down. */
export const domainScope = ({ today }: Reader, { kinds }: Pick<Domain, 'kinds'>): Scope => ({
  ...lastDays(today, RECENT_DAYS),
  kinds,
  where: (kind) => `${standing(kind)} and ${inPeriod(kind)}`,
});

export const recordScope = (kind: RecordKind, anchorId: string): Scope => ({
  kinds: [kind],
  anchorId,
  where: () => 'r.id = anchor_id',
});

/** An order, and all that has come of it. */
export const orderScope = (anchorId: string): Scope => ({
  kinds: RECORD_KINDS.filter(({ ofOrder }) => ofOrder),
  anchorId,
  // The filter above leaves only kinds with ofOrder; the default would match no records.
  where: ({ ofOrder = 'false' }) => ofOrder,
});

export const customerScope = (anchorId: string): Scope => ({
  kinds: RECORD_KINDS.filter(({ party }) => party === 'customer'),
  anchorId,
  where: (kind) => `${standing(kind)} and r.customer_id = anchor_id`,
});

/** The customer's name, where the reader may see the customer. */
export async function customerName(reader: Reader, anchorId: string) {
  // Stops text that is no id before the query casts it to uuid, which would fail.
  if (!isId(anchorId)) return undefined;
  // owner_id is filled only when the reader's sight is 'own'. The customer must then be assigned
  // to that employee or created by them.
  const [customer] = await reader.ask<{ name: string }>(
    'customers',
    `select name from asked join customers using (company_id)
     where id = anchor_id and not is_deleted and (owner_id is null or owner_id in (assigned_sales_rep_id, created_by))`,
    { anchorId },
  );
  return customer?.name;
}

/**
 * One visible kind is enough; the tallies leave out the others.
 */
export const seesDomain = (reader: Reader, { kinds }: Domain) =>
  kinds.some(({ screen }) => reader.sight(screen));

export const kindOf = (type: string) => RECORD_KINDS.find((kind) => kind.type === type);
