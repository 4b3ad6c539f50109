import { DELIVERY_LOOKS } from '@/deliveries/deliveryLook';
import type { BadgeLook } from '@/ui/cards/LookBadge';
import { capitalised } from '@/ui/words';
import { orderStatusLook } from '../purchases/orderStatusLook';
import { quoteStatusLook } from '../purchases/quoteStatusLook';
import { durationText, minutesOf } from '../visits/visitTime';
import type { QuoteEntry } from './entries';

const GREY = { color: '#6B7280', background: '#F3F4F6' };
const AMBER = { color: '#F59E0B', background: '#FEF3C7' };

/** The overview's narrow rows leave a status's icon out. */
const plain = ({ label, color, background }: Omit<BadgeLook, 'icon'>) => ({ label, color, background });

/** A document without a number goes by the end of its id. */
export const numberOr = (number: string | null, prefix: string, id: string) =>
  number || `${prefix}-${id.slice(-6).toUpperCase()}`;

export const durationOf = (started_at: string, ended_at: string | null) =>
  ended_at ? durationText(minutesOf({ started_at, ended_at })) : 'Ongoing';

/** "shipped" and "viewed" are written by the office only. */
export const orderPill = (status: string): BadgeLook =>
  status === 'shipped' ? { label: 'Shipped', ...AMBER } : plain(orderStatusLook(status));

export const deliveryPill = (status: string | null): BadgeLook =>
  status && Object.hasOwn(DELIVERY_LOOKS, status)
    ? plain(DELIVERY_LOOKS[status as keyof typeof DELIVERY_LOOKS])
    : { label: 'Draft', ...GREY };

type Dated = Pick<QuoteEntry, 'status' | 'valid_until'>;

/** A quote holds through its last day, and one that is settled has no validity left to lose. */
export const hasExpired = ({ status, valid_until }: Dated, today: string) =>
  !!valid_until &&
  valid_until.slice(0, 10) < today &&
  !['accepted', 'converted', 'cancelled'].includes(status ?? '');

export function quotePill(quote: Dated, today: string): BadgeLook {
  if (hasExpired(quote, today)) return plain(quoteStatusLook('expired'));
  return quote.status === 'viewed'
    ? { label: 'Viewed', color: '#8B5CF6', background: '#EDE9FE' }
    : plain(quoteStatusLook(quote.status));
}

export function returnPill(status: string): BadgeLook {
  const label = capitalised(status);
  if (status === 'approved') return { label, color: '#10B981', background: '#D1FAE5' };
  return { label, ...(status === 'pending' ? AMBER : GREY) };
}
