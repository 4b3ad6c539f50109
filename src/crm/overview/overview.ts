/*
 * Asks the database for the CRM figures of a window and of the one before it, and turns the
 * untyped answer into complete stats. `fetchCrmOverview` sends the four dates and passes the reply
 * to `readOverview`, which needs no connection and can be run on a plain object. Shape is read
 * strictly and numbers leniently: a missing object or list throws, while a missing count becomes
 * 0. List rows are passed on unchecked, except for the name and channel of an inquiry.
 */
import { supabase } from '@/app/backend/client';
import { dataOf } from '@/app/backend/requests';
import type { CrmPeriodWindow } from './periods';

/**
 * A channel added here joins the type, gets a counter in `readOverview` and is no longer folded
 * into "others".
 */
const CHANNELS = ['whatsapp', 'instagram', 'facebook', 'website', 'others'] as const;
export type InquiryChannel = (typeof CHANNELS)[number];

/** `value` is the figure of all time; the other two are those of the window and of the one before. */
export type Kpi = Record<'value' | 'current' | 'previous', number>;

export interface RecentInquiry {
  id: string;
  name: string;
  channel: InquiryChannel;
  subject: string;
  status: string;
  created_at: string;
}

export interface UpcomingFollowup {
  id: string;
  kind: string;
  scheduled_date: string;
  scheduled_time?: string | null;
  subject: string;
  counterparty: string | null;
  description: string | null;
}

export interface CrmOverviewStats {
  kpis: Record<'customers' | 'inquiries' | 'opportunities' | 'revenue', Kpi>;
  visit_to_purchase: Record<'visits' | 'purchased', number>;
  quote_to_order: Record<'quotes' | 'converted', number>;
  orders_payments: Record<'total' | 'fully_paid' | 'partially_paid' | 'pending', number>;
  inquiries_by_source: { total: number; channels: Record<InquiryChannel, number> };
  sentiment: Record<'total' | 'positive' | 'neutral' | 'negative' | 'prev_total' | 'prev_positive', number>;
  recent_inquiries: RecentInquiry[];
  upcoming_followups: UpcomingFollowup[];
  pending_followup_count: number;
}

export async function fetchCrmOverview(
  companyId: string,
  window: CrmPeriodWindow,
): Promise<CrmOverviewStats> {
  const request = supabase.rpc('crm_overview_stats', {
    p_company_id: companyId,
    p_from: window.from,
    p_to: window.to,
    p_prev_from: window.prevFrom,
    p_prev_to: window.prevTo,
  });
  return readOverview(await dataOf(request, 'crm_overview_stats'));
}

/** An answer that lacks one of its objects is a failure, not a period without business. */
export function readOverview(data: unknown): CrmOverviewStats {
  const answer = objectOf(data);
  // Absent figures within a KPI become 0, but an absent KPI throws.
  const kpi = (name: string) => counts(objectOf(answer.kpis)[name], 'value', 'current', 'previous');
  const sources = objectOf(answer.inquiries_by_source);
  // Sets each known channel to 0 first, so a channel that the answer leaves out still has a number
  // to add to.
  const channels = counts({}, ...CHANNELS);
  // Adds instead of assigning, because several unknown keys can end up in "others": 1 under
  // "others" and 3 under "pigeon" give 4.
  for (const [key, value] of Object.entries(sources.channels ?? {})) channels[channelOf(key)] += count(value);
  return {
    kpis: {
      customers: kpi('customers'),
      inquiries: kpi('inquiries'),
      opportunities: kpi('opportunities'),
      revenue: kpi('revenue'),
    },
    visit_to_purchase: counts(answer.visit_to_purchase, 'visits', 'purchased'),
    quote_to_order: counts(answer.quote_to_order, 'quotes', 'converted'),
    orders_payments: counts(answer.orders_payments, 'total', 'fully_paid', 'partially_paid', 'pending'),
    inquiries_by_source: { total: count(sources.total), channels },
    sentiment: counts(
      answer.sentiment,
      'total',
      'positive',
      'neutral',
      'negative',
      'prev_total',
      'prev_positive',
    ),
    recent_inquiries: listOf<RecentInquiry>(answer.recent_inquiries).map((inquiry) => ({
      ...inquiry,
      name: inquiry.name ?? '',
      channel: channelOf(inquiry.channel),
    })),
    upcoming_followups: listOf<UpcomingFollowup>(answer.upcoming_followups),
    pending_followup_count: count(answer.pending_followup_count),
  };
}

const incomplete = () => new Error('The CRM figures came back incomplete.');

function objectOf(value: unknown): Record<string, unknown> {
  // Null needs its own test, since its `typeof` is "object" too.
  if (typeof value !== 'object' || value === null) throw incomplete();
  return value as Record<string, unknown>;
}

/** The rows of a list; the database answers null when there are none. */
function listOf<Row>(value: unknown): Row[] {
  // Only null stands for an empty list. Undefined, which a left-out key gives, throws.
  if (value !== null && !Array.isArray(value)) throw incomplete();
  return value ?? [];
}

/**
 * Null, undefined and text that is no number all become 0; numeric text such as "12" is read as
 * 12.
 */
const count = (value: unknown) => Number(value) || 0;

/**
 * The names set both the keys that are read and the type of the result, so anything else in the
 * object is dropped.
 */
const counts = <Name extends string>(value: unknown, ...names: Name[]) =>
  Object.fromEntries(names.map((name) => [name, count(objectOf(value)[name])])) as Record<Name, number>;

/**
 * The match is exact: a key in other capitals counts as "others", and so does null.
 */
const channelOf = (key: string): InquiryChannel => CHANNELS.find((known) => known === key) ?? 'others';
