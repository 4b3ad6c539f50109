import { distanceInMetres } from '@/platform/location/distance';
import type { Position } from '@/platform/location/position';
import type { Site } from '../records';

export type PositionFix = Position;

export interface ResolvedFence {
  enabled: boolean;
  applies: boolean;
  ruleRadius: number | null;
  workMode: string;
  target: Site | null;
}

export type GeofenceStatus = ReturnType<typeof geofenceStatus>;

/** Metres along the great circle. */
function calculateDistance(lat1: number, lng1: number, lat2: number, lng2: number): number {
  return distanceInMetres({ latitude: lat1, longitude: lng1 }, { latitude: lat2, longitude: lng2 });
}

/** Measures a position against the geofence, and tells whether a punch made there has to wait for a supervisor. */
export function geofenceStatus(
  { enabled, applies, ruleRadius, workMode, target }: ResolvedFence,
  position: PositionFix | null,
) {
  const enforced = enabled && applies;
  const distance =
    position && target?.latitude != null && target.longitude != null
      ? Math.round(
          calculateDistance(
            position.latitude,
            position.longitude,
            Number(target.latitude),
            Number(target.longitude),
          ),
        )
      : null;
  const radius =
    ruleRadius ?? (target?.geo_fence_radius_meters == null ? null : Number(target.geo_fence_radius_meters));
  const within = distance === null || radius === null ? null : distance <= radius;
  const serverHold = enforced && !within;
  return {
    enforced,
    serverHold,
    valid: !serverHold,
    within,
    workMode,
    distance,
    radius,
    locationName: target?.name,
    target,
    ruleRadius,
  };
}

export interface HeldFix {
  fix: PositionFix;
  /** When the phone reported the position, in milliseconds. */
  at: number;
}

const RECENT = 10_000;
/** A phone that isn't moved reports no new position, and indoors it often finds none at the press. */
const STILL_THERE = 2 * 60_000;

/**
 * The position to record: the one found at the press, unless the screen's is under ten seconds old and more exact. Where the press finds none,
 * the screen's tells for two minutes where the phone is.
 */
export function chooseFix(held: HeldFix, fresh: PositionFix | null, now: number) {
  const age = now - held.at;
  const isBetter = (held.fix.accuracy ?? Infinity) < (fresh?.accuracy ?? Infinity);
  if (fresh && !(age <= RECENT && isBetter)) return { fix: fresh, isCurrent: true };
  return { fix: held.fix, isCurrent: age <= STILL_THERE };
}

export const HOLD_TITLE = 'Outside geofence — needs supervisor approval';

export function holdQuestion({ distance, radius, locationName }: GeofenceStatus): string {
  const far = distance === null ? 'at an unknown distance' : `${distance}m`;
  const fence = radius === null ? '' : ` (fence ${radius}m)`;
  return `You are ${far} from ${locationName || 'your work location'}${fence}.\n\nThe punch will be recorded, but it will not count until a supervisor approves it.`;
}
