import { ProgressBar } from '@/ui/cards/ProgressBar';
import { GREEN } from './invoiceLook';

/** How much of an invoice is paid, in percent. */
export function PaymentBar({ progress }: { progress: number }) {
  const color = progress < 100 ? '#6366F1' : GREEN;
  return <ProgressBar percent={progress} color={color} />;
}
