/*
 * Ties each route name to its parameters and its screen. The `require` stands inside a function,
 * so a screen's module is loaded when the function is called and not with this table.
 */
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { route } from '@/app/navigation/route';

export const operationsRoutes = {
  MyWork: route<{ title?: string; filter?: string } | undefined>({
    screen: () => require('./queue/queueScreens').MyWorkScreen,
  }),
  OperationDetail: route<{ item: WorkItem }>({
    screen: () => require('./detail/OperationDetailScreen').OperationDetailScreen,
  }),
  Tasks: route<{ taskId?: string } | undefined>({
    screen: () => require('./myTasks/TasksScreen').TasksScreen,
  }),
};
