/** "5m ago", "3h ago", "40d ago"; an empty text when there is no valid time. */
export function relativeTime(instant?: string | null): string {
  const minutes = Math.floor((Date.now() - Date.parse(instant ?? '')) / 60_000);
  if (Number.isNaN(minutes)) return '';
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes}m ago`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours}h ago` : `${Math.floor(hours / 24)}d ago`;
}
