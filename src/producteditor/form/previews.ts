import { formatCurrency, roundToCents } from '@/ui/amounts/money';
import { markupOn, percentText } from '@/ui/amounts/percent';
import { typedOrZero } from '@/ui/fields/typedNumber';
import type { IconName } from '@/ui/iconName';
import { marginIn, raised } from './figures';
import type { ProductFormData } from './formData';

export interface Preview {
  icon: IconName;
  tone: 'gain' | 'caution' | 'danger' | 'offer' | 'plain';
  text: string;
}

const warning = (text: string): Preview => ({ icon: 'warning', tone: 'danger', text });

function profit(cost: number, selling: number): Preview {
  const shares = `${percentText(markupOn(cost, selling))}% markup · ${percentText(marginIn(selling, cost))}% margin`;
  const figures = `${formatCurrency(Math.abs(selling - cost))} (${shares})`;
  return selling < cost
    ? { icon: 'trending-down', tone: 'danger', text: `Loss: ${figures}` }
    : { icon: 'trending-up', tone: 'gain', text: `Profit: ${figures}` };
}

function afterDiscount(cost: number, selling: number, discount: number): Preview {
  const lowest = raised(selling, -discount);
  const isLoss = roundToCents(lowest - cost) < 0;
  const left = `${formatCurrency(Math.abs(lowest - cost))} ${isLoss ? 'loss' : 'profit'}`;
  const margin = lowest > 0 ? percentText(marginIn(lowest, cost)) : '0';
  return {
    icon: 'receipt',
    tone: isLoss ? 'danger' : 'caution',
    text: `After ${discount}% disc: ${formatCurrency(lowest)} (${left} · ${margin}% margin)`,
  };
}

/** What the company earns at the selling price. */
export function costPreviews(form: ProductFormData): Preview[] {
  const cost = typedOrZero(form.cost_price);
  const selling = typedOrZero(form.selling_price);
  const discount = typedOrZero(form.max_discount_percent);
  if (cost <= 0 || selling <= 0) return [];
  const lines = [profit(cost, selling)];
  if (discount > 0) lines.push(afterDiscount(cost, selling, discount));
  if (selling < cost) lines.push(warning('Selling below cost price!'));
  return lines;
}

/** What the customer saves and pays. */
export function retailPreviews(form: ProductFormData): Preview[] {
  const selling = typedOrZero(form.selling_price);
  const mrp = typedOrZero(form.mrp);
  const rate = typedOrZero(form.tax_rate);
  if (selling <= 0) return [];
  const lines: Preview[] = [];
  if (mrp > 0 && selling > mrp) lines.push(warning('Selling price exceeds MRP!'));
  if (mrp > selling) {
    const text = `Discount: ${formatCurrency(mrp - selling)} (${percentText(marginIn(mrp, selling))}% off MRP)`;
    lines.push({ icon: 'pricetags', tone: 'offer', text });
  }
  if (rate > 0) {
    const text = `Tax (GST): ${formatCurrency((selling * rate) / 100)} • Final: ${formatCurrency(raised(selling, rate))}`;
    lines.push({ icon: 'receipt-outline', tone: 'plain', text });
  }
  return lines;
}
