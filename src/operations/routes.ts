import { route } from '@/app/navigation/route';

export const operationsRoutes = {
  MyWork: route<{ title?: string; filter?: string } | undefined>(),
  OperationDetail: route<{ item: object }>(),
  Tasks: route(),
};
