interface BandLook {
  label: string;
  color: string;
  chip: string;
}

const normal = { label: 'Normal', color: '#475569', chip: '#F1F5F9' };
const unranked = { label: 'Unranked', color: '#64748B', chip: '#F8FAFC' };

/** How urgent work is marked, by the assistant service's bands. */
const BANDS: Readonly<Record<string, BandLook>> = {
  critical: { label: 'Critical', color: '#B91C1C', chip: '#FEE2E2' },
  high: { label: 'High', color: '#B45309', chip: '#FEF3C7' },
  medium: { label: 'Medium', color: '#0369A1', chip: '#E0F2FE' },
  normal,
  unranked,
};

export const lookOfBand = (band: string): BandLook => BANDS[band] ?? { ...unranked, label: band };
export const badgeOfBand = (band: string): BandLook => BANDS[band] ?? normal;
