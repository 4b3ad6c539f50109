/*
 * Works out the tiles of an employee's home page as plain figures for one period. `widgetsOf`
 * picks the bindings that the reader may see, and `widgetOf` turns each into a widget from sums by
 * day, which it asks the reader for and adds up itself. What a tile is compared with depends on
 * its binding: another kind of figure, an earlier span, or nothing.
 */
import type { BusinessWidget, BusinessWidgetSet } from '@/home/widgets/widgetFigures';
import type { ClaimKind, Period } from '../claims/claims';
import { CLAIM_KINDS } from '../claims/kinds';
import { FIGURES } from './figures';
import { daysIn, shifted } from './periods';
import type { Reader } from './reader';

interface Binding {
  id: string;
  domain: string;
  kind: ClaimKind;
  /** How things stand now, whatever the period. */
  fixed?: boolean;
  trend?: boolean;
  /** What it is measured against. */
  of?: ClaimKind;
  /** Left out while it is zero. */
  optional?: boolean;
}

/** The tiles of Home, the most important first. An employee gets the first six that the role may see. */
const BINDINGS: Binding[] = [
  { id: 'sales', domain: 'sales', kind: CLAIM_KINDS.sales, trend: true },
  { id: 'receivables', domain: 'finance', kind: CLAIM_KINDS.receivables, fixed: true },
  { id: 'received', domain: 'finance', kind: FIGURES.received },
  { id: 'orders', domain: 'sales', kind: CLAIM_KINDS.orders },
  { id: 'quotes', domain: 'sales', kind: FIGURES.quotes },
  { id: 'leads', domain: 'crm', kind: FIGURES.leads },
  { id: 'delivered', domain: 'delivery', kind: FIGURES.delivered, of: FIGURES.scheduled },
  { id: 'cash', domain: 'finance', kind: FIGURES.cashHeld, fixed: true, optional: true },
  { id: 'stops', domain: 'delivery', kind: FIGURES.myStops, fixed: true, optional: true },
  { id: 'purchases', domain: 'purchasing', kind: FIGURES.purchases },
  { id: 'at_work', domain: 'hr', kind: FIGURES.atWork, fixed: true },
  { id: 'leave', domain: 'hr', kind: FIGURES.leaveRequests, fixed: true },
  { id: 'compliance', domain: 'hr', kind: FIGURES.compliance, fixed: true },
  { id: 'worked', domain: 'hr', kind: FIGURES.daysWorked },
];
const MOST = 6;

/** A figure's sums by day. They are worked out like its claim, but nothing is kept. */
const daysOf = (reader: Reader, { screen, records, unit }: ClaimKind, period: Period) =>
  reader.ask<{ day: string; value: number }>(
    screen,
    `select day, ${unit === 'count' ? 'count(*)' : 'coalesce(sum(amount), 0)'} as value
     from (${records}) found (label, day, source_ref, amount, ref_table, ref_id) group by day`,
    period,
  );

/**
 * Adds in hundredths and rounds once, so 0.1 and 0.2 give 0.3 and not 0.30000000000000004. No days
 * give 0.
 */
const totalOf = (days: { value: number }[]) =>
  Math.round(days.reduce((sum, { value }) => sum + value * 100, 0)) / 100;

function seriesOf(days: { day: string; value: number }[], period: Period) {
  // The length says how much of a day's text names its step: 7 characters of "2025-03-14" leave
  // the month, 10 the whole day.
  const [length, step] = daysIn(period) > 31 ? [7, 'month'] : [10, 'day'];
  // Walks the calendar and not the rows found, so a day or month without records still gets its
  // point, at 0. The set keeps each month once, in order.
  const steps = new Set(
    Array.from({ length: daysIn(period) }, (_, at) => shifted(period.from, at).slice(0, length)),
  );
  return {
    step,
    points: [...steps].map((start) => ({ value: totalOf(days.filter(({ day }) => day.startsWith(start))) })),
  };
}

async function widgetOf(reader: Reader, binding: Binding, period: Period): Promise<BusinessWidget[]> {
  const { id, domain, kind, fixed, trend, of, optional } = binding;
  // The days that have passed are compared with as many before them.
  const passed = Math.min(daysIn(period), daysIn({ ...period, to: reader.today }));
  // On 10 June a period of 1 to 30 June has 10 days passed, so the earlier span is 22 to 31 May.
  const earlier = { from: shifted(period.from, -passed), to: shifted(period.from, -1) };
  // A tile with `of` measures both kinds over the same period. A fixed one asks for no second
  // figure, so its base is 0 and it gets no delta.
  const [days, other] = await Promise.all([
    daysOf(reader, kind, period),
    fixed ? [] : daysOf(reader, of ?? kind, of ? period : earlier),
  ]);
  const [value, base] = [totalOf(days), totalOf(other)];
  // The cut to six has been made by now, so no further binding takes the place of a tile left out
  // here.
  if (optional && !value) return [];
  const series = trend && seriesOf(days, period);
  // Spreading false or undefined adds no members. The delta is a percentage, 150 against 120
  // giving 25, and a base of 0 is never divided by.
  return [
    {
      binding_id: id,
      domain,
      label: kind.label,
      state: 'ok',
      unit: kind.unit === 'money' ? 'currency' : 'count',
      value,
      window: fixed ? 'fixed' : 'period',
      ...(series && {
        primitive: 'trend',
        series: series.points,
        series_label: `${kind.label} by ${series.step}`,
      }),
      ...(of && { primitive: 'progress', target: { configured: base > 0, orders_target: base } }),
      ...(!of && base > 0 && { delta: { value: (value / base - 1) * 100, good: 'up' } }),
    },
  ];
}

export async function widgetsOf(reader: Reader, period: Period): Promise<BusinessWidgetSet> {
  const bindings = BINDINGS.filter(({ kind }) => reader.sight(kind.screen)).slice(0, MOST);
  const widgets = await Promise.all(bindings.map((binding) => widgetOf(reader, binding, period)));
  return { widgets: widgets.flat(), period, currency: reader.currency };
}
