/**
 * Turns the name of a band into a label and two colours. A name that the table lacks is shown as
 * "Normal", and only "critical" and "high" count as urgent.
 */
interface BandMeta {
  label: string;
  bg: string;
  fg: string;
}

const normal = { label: 'Normal', bg: '#F1F5F9', fg: '#475569' };

/** How the assistant service's bands of urgency are marked. */
export const BAND_META: Readonly<Record<string, BandMeta>> = {
  critical: { label: 'Critical', bg: '#FEE2E2', fg: '#B91C1C' },
  high: { label: 'High', bg: '#FEF3C7', fg: '#B45309' },
  medium: { label: 'Medium', bg: '#E0F2FE', fg: '#0369A1' },
  normal,
  unranked: { label: 'Unranked', bg: '#F8FAFC', fg: '#64748B' },
};

export const bandMeta = (band: string): BandMeta => BAND_META[band] ?? normal;

export const isUrgent = ({ band }: { band: string }) => band === 'critical' || band === 'high';
