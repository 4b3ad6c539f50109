export interface Coordinate {
  latitude: number;
  longitude: number;
}

export interface Position extends Coordinate {
  /** In metres. */
  accuracy: number | null;
}

/** "best" is what navigation uses, and costs battery. */
export type Accuracy = 'balanced' | 'best';

export type Place = Record<
  'streetNumber' | 'street' | 'district' | 'city' | 'region' | 'postalCode' | 'country',
  string | null
>;

/** How long to wait for a position, in milliseconds. Indoors there may never be one. */
export const POSITION_LIMIT = 10_000;

export const positionFrom = ({ coords }: { coords: Position }): Position => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
});

export const NO_POSITION = 'No position was found in time';
