/*
 * Builds the feed's posts on how work is going: one for each domain with records in the last 30
 * days, one for each of the two latest sales, and one for the customer of the newest sale.
 * journeyPostsOf reads orders and domains side by side, then builds the posts that need an order.
 * Domain and customer posts share threadOf, which turns the tallies and latest records of a scope
 * into a narrative, sections and a next action. A builder that finds nothing returns an empty
 * list, which vanishes when the posts are put in order.
 */
import type { FeedJourney } from '@/home/feed/feedJourney';
import type { JourneyThread } from '@/home/threads/threadRecords';
import { ORDER } from '../recordKinds';
import { link, type Post } from './post';
import type { Reader } from './reader';
import { latestOf, newestFirst, recordsOf, type Scope, type Told, talliesOf } from './records';
import {
  customerName,
  customerScope,
  DOMAINS,
  type Domain,
  domainScope,
  orderScope,
  RECENT_DAYS,
} from './scopes';
import { counted, dayInWords, inWords, listed, money } from './words';

const documentOf = (record: Told, { currency }: Reader) => ({
  doc_id: record.id,
  doc_kind: record.kind.type,
  doc_number: record.number,
  state: inWords(record.status),
  item_count: record.lines.length,
  amount: record.amount,
  balance: record.open ? record.balance : null,
  currency: record.currency ?? currency,
  at: record.created_at,
});

/** One journey for each kind of record; null where there are no records. */
async function threadOf(reader: Reader, scope: Scope, lead: string) {
  // Tallies keep the order of scope.kinds and leave out kinds without records, so the first tally
  // is the leading kind that has something to show.
  const [tallies, latest] = await Promise.all([talliesOf(reader, scope), latestOf(reader, scope, 3)]);
  const [first] = tallies;
  if (!first) return null;
  const activity = newestFirst(latest)
    .slice(0, 3)
    .map((record) => documentOf(record, reader));
  // Overdue records win over open ones, whatever their kind; among equals the earlier kind wins.
  // With 4 open and none overdue in the first kind and 1 overdue in the second, the next action
  // names the second.
  const late = tallies.find(({ overdue }) => overdue > 0);
  const open = tallies.find((tally) => tally.open > 0);
  const sum = first.kind.sum ? ` ${first.kind.sum}: ${money(first.amount, reader.currency)}.` : '';
  const next = late
    ? `Follow up ${counted(late.overdue, `overdue ${late.kind.one}`, `overdue ${late.kind.many}`)}`
    : open && `Keep an eye on ${counted(open.open, `open ${open.kind.one}`, `open ${open.kind.many}`)}`;
  return {
    narrative: `${lead} ${listed(tallies.map(({ kind, count }) => counted(count, kind.one, kind.many)))}.${sum}`,
    sections: tallies.map(({ kind, count, open: open_count }) => {
      // Comparing kinds by identity works because recordsOf puts the very object from the scope on
      // each record. The records of a kind arrive latest first, so find gives its newest.
      const newest = latest.find((record) => record.kind === kind);
      return {
        subject_type: kind.type,
        label: kind.journey,
        state: newest && kind === first.kind ? `${newest.number} · ${inWords(newest.status)}` : null,
        stages: newest?.stages,
        open_count,
        doc_count: count,
        docs_label: count === 1 ? kind.one : kind.many,
      };
    }),
    primary_section: first.kind.type,
    section_count: tallies.length,
    activity,
    last_at: activity[0]?.at,
    next_action: next ? { label: next } : null,
  } satisfies Partial<JourneyThread>;
}

async function domainPost(reader: Reader, domain: Domain): Promise<Post[]> {
  const thread = await threadOf(reader, domainScope(reader, domain), `In the last ${RECENT_DAYS} days:`);
  if (!thread) return [];
  const { anchor, name, title, category } = domain;
  return [
    {
      id: `thread:${anchor}`,
      subject_type: 'domain',
      subject_id: anchor,
      category,
      title,
      narrative: thread.narrative,
      action_options: [link(...domain.list)],
      thread: { ...thread, anchor_type: anchor, anchor_label: name, title, overview: {} },
    },
  ];
}

async function customerPost(reader: Reader, id = ''): Promise<Post[]> {
  const title = await customerName(reader, id);
  // The name comes first: a reader who may not see the customer gets no name, and then no records
  // are queried.
  const thread = title && (await threadOf(reader, customerScope(id), 'So far:'));
  if (!title || !thread) return [];
  return [
    {
      id: `thread:customer:${id}`,
      subject_type: 'customer',
      subject_id: id,
      category: 'customer_thread',
      title,
      narrative: thread.narrative,
      action_options: [link('Open customer', 'CustomerDetail', { customerId: id })],
      thread: { ...thread, anchor_type: 'customer', anchor_label: 'Customer', title },
    },
  ];
}

/**
 * Keyed by the label of a stage. A label without an entry here is shown as it is.
 */
const WAITS: Record<string, string> = {
  Ordered: 'Confirmation',
  Ready: 'The goods',
  Delivered: 'Delivery',
  Paid: 'Payment',
};

/** What has to happen next with an order; nothing once it is through. */
export function waitsFor({ stages }: Told): string | undefined {
  // A partial stage still counts as ahead. With Ordered done and Ready partial, the order waits
  // for "The goods".
  const ahead = stages.find(({ state }) => state !== 'done')?.label;
  return ahead && (WAITS[ahead] ?? ahead);
}

async function orderPost(reader: Reader, order: Told): Promise<Post> {
  const { currency } = reader;
  // Reads at most 50 records of each kind, so doc_count below counts no more than those.
  const records = newestFirst(await latestOf(reader, orderScope(order.id), 50));
  const documents = records.filter(({ kind }) => kind !== ORDER);
  const next = waitsFor(order);
  const customer = order.party?.name ?? 'A customer';
  const goods = order.lines.map(({ description }) => description).join(', ');
  const [latest = order] = records;
  // An open order shows its due date beside the next step; otherwise the amount left is shown,
  // with 0 turned into null. For people, flatMap drops records without an owner, and the Set names
  // each owner once, the order's own first.
  const journey: FeedJourney = {
    domain: 'Sales',
    kind: 'sales_order',
    title: customer,
    subtitle: order.number,
    state: inWords(order.status),
    description: goods,
    stats: [
      { label: 'Order total', amount: order.amount, currency },
      { label: 'Left to pay', amount: order.balance ?? 0, currency },
      { label: 'Items', value: String(order.lines.length) },
      { label: 'Ordered on', value: order.day && dayInWords(order.day) },
    ],
    stages: order.stages,
    doc_count: documents.length,
    documents: documents.slice(0, 2).map((record) => documentOf(record, reader)),
    latest_update: documentOf(latest, reader),
    next_step: next
      ? {
          label: next,
          ...(order.open ? { at: order.due } : { amount: order.balance || null, currency }),
        }
      : undefined,
    people: [...new Set([order, ...documents].flatMap(({ owner }) => owner ?? []))],
  };
  return {
    id: `journey:${order.id}`,
    subject_type: ORDER.type,
    subject_id: order.id,
    category: 'sales_order_journey',
    title: `${order.number} for ${customer}`,
    narrative: `${order.owner ?? 'The showroom'} sold ${goods || 'this order'}.`,
    supporting_data: { metric: money(order.amount ?? 0, currency) },
    generated_at: latest.created_at,
    action_options: [link('Open order', 'OrderDetail', { orderId: order.id })],
    journey: { ...journey },
  };
}

/** The domains that the role works in, its two latest sales, and the customer of the last one. */
export async function journeyPostsOf(reader: Reader): Promise<Post[]> {
  // domainScope needs nothing but the kinds, so it also serves for orders alone, with the same
  // period as the domains.
  const recent = domainScope(reader, { kinds: [ORDER] });
  const sold = {
    ...recent,
    // Calls the where of the untouched scope and adds to it, so drafts don't count as sales. The
    // kind is fixed because this scope holds only ORDER.
    where: () => `${recent.where(ORDER)} and r.status <> 'draft'`,
  };
  const [orders, domains] = await Promise.all([
    recordsOf(reader, sold, ORDER, 2),
    Promise.all(DOMAINS.map((domain) => domainPost(reader, domain))),
  ]);
  // Has to wait for the orders: the customer is the party of the first, which is the latest by its
  // day.
  const [sales, customer] = await Promise.all([
    Promise.all(orders.map((order) => orderPost(reader, order))),
    customerPost(reader, orders[0]?.party?.id),
  ]);
  // Flattening removes domains without a post, so lead and second are the first two that have one,
  // in the order of DOMAINS.
  const [lead, second, ...others] = domains.flat();
  // Mixes the sorts of posts. Domains A, B, C with sales S1, S2 and customer K give A, S1, B, K,
  // S2, C. Missing posts are undefined here and the filter drops them.
  return [lead, sales[0], second, ...customer, sales[1], ...others].filter((post) => !!post);
}
