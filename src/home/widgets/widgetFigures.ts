import { listOf, numberOf } from '@/app/backend/looseValues';
import { groupedFigure } from '@/ui/amounts/money';

/** A figure as the service sends it. Numbers can come as text. */
export interface BusinessWidget {
  binding_id: string;
  domain?: string;
  label: string;
  /** "ok", "blocked" for what the role may not see, or why else there is no figure. */
  state: string;
  /** "ranked_list", "trend", "progress" or a plain figure. */
  primitive?: string;
  /** "currency", "percent" or a count. */
  unit?: string;
  value?: unknown;
  /** "fixed" where the chosen period does not apply. */
  window?: string;
  delta?: { value: unknown; good?: string } | null;
  target?: { configured?: boolean; revenue_target?: unknown; orders_target?: unknown } | null;
  series?: { value: unknown }[] | null;
  series_label?: string;
}

export interface BusinessWidgetSet {
  widgets: BusinessWidget[];
  period?: { from: string; to: string };
  currency?: string;
}

export const hasSeries = (widget: BusinessWidget) => listOf(widget.series).length >= 2;

export const hasTarget = ({ primitive, target }: BusinessWidget) =>
  primitive === 'progress' && !!target?.configured;

export function fmtWidgetValue(unit: string | undefined, value: unknown, currency?: string): string {
  const number = numberOf(value);
  if (number === null) return '—';
  const whole = Math.round(number) || 0;
  if (unit === 'percent') return `${whole}%`;
  if (unit !== 'currency') return groupedFigure(number, currency, 3);
  return `${currency ? `${currency}\u00A0` : ''}${groupedFigure(whole, currency, 0)}`;
}

export function fmtDelta(percent: number): string {
  const whole = Math.round(percent);
  return whole === 0 ? '0%' : `${whole > 0 ? '+' : '−'}${Math.abs(whole)}%`;
}

export function deltaTone({ value, good }: { value: number; good?: string }) {
  if (Math.round(value) === 0) return 'flat';
  return value > 0 === (good === 'up') ? 'good' : 'bad';
}

/** How much of its target a widget has reached. A count is measured against orders before revenue. */
export function targetPercent(widget: BusinessWidget): number | null {
  if (!hasTarget(widget)) return null;
  const [revenue, orders] = [numberOf(widget.target?.revenue_target), numberOf(widget.target?.orders_target)];
  const isCount = widget.unit !== 'currency' && widget.unit !== 'percent';
  const target = isCount ? (orders ?? revenue) : (revenue ?? orders);
  const value = numberOf(widget.value);
  return target === null || target <= 0 || value === null
    ? null
    : Math.min(999, Math.round((value / target) * 100));
}
