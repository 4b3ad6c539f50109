import { BAND_META, bandMeta } from '@/app/assistant/bands';

export function badgeOfBand(band: string) {
  const { label, fg, bg } = bandMeta(band);
  return { label, color: fg, chip: bg };
}

/** A heading calls a band that we don't know by its own name. */
export const lookOfBand = (band: string) =>
  BAND_META[band] ? badgeOfBand(band) : { ...badgeOfBand('unranked'), label: band };
