/** Whole minutes from a session's start to its end, or to now. The phone's clock may be behind the backend's. */
export const minutesOf = ({ started_at, ended_at }: { started_at: string; ended_at: string | null }) =>
  Math.max(0, Math.round(((ended_at ? Date.parse(ended_at) : Date.now()) - Date.parse(started_at)) / 60_000));

/** "45m", "2h", "2h 5m" */
export function durationText(minutes: number): string {
  if (minutes < 60) return `${minutes}m`;
  return `${Math.floor(minutes / 60)}h${minutes % 60 ? ` ${minutes % 60}m` : ''}`;
}
