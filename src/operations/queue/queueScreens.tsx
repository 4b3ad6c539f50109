/*
 * Three screens over one work queue view, which differ in title, tools, back button and starting
 * filter.
 */
import { useRouteParams } from '@/app/navigation/navigation';
import { WorkQueueView } from './WorkQueueView';

export const OperationsHubScreen = () => <WorkQueueView title="Operations" withTools />;

export const OperationsScreen = () => <WorkQueueView title="Operations" />;

export function MyWorkScreen() {
  const { title, filter } = useRouteParams('MyWork') ?? {};
  // The key remounts the view when the filter changes, because state set from an initial value
  // ignores later ones.
  return <WorkQueueView key={filter} title={title} initialFilter={filter} showBack />;
}
