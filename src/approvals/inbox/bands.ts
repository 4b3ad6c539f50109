import { BAND_META, bandMeta } from '@/app/assistant/bands';

export function badgeOfBand(band: string) {
  const { label, fg, bg } = bandMeta(band);
  return { label, color: fg, chip: bg };
}

/** The heading of a band; its own name for one that the app doesn't know. */
export const lookOfBand = (band: string) =>
  BAND_META[band] ? badgeOfBand(band) : { ...badgeOfBand('unranked'), label: band };
