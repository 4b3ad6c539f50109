import { CommonActions } from '@react-navigation/native';
import type { WorkItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useAuth } from '@/app/signin/useAuth';
import { useRead } from '@/ui/read/useRead';
import { getCapabilityPresentation, PRESENTATION_LIFE } from '../capabilities/capabilityPresentation';

/** Billing a receipt always gets the button "Open Vendor Bills", so the company's declared screen is not asked for. */
export const VENDOR_BILL = 'create_vendor_bill';

function paramsOf({ linked_entity_type: type, linked_entity_id: id }: WorkItem) {
  if (id && type === 'goods_receipt') return { grnId: id };
  if (id && type === 'purchase_order') return { poId: id };
}

/** The screen that the company has declared for a task's work. The service has judged who may do it. */
export function useDeclaredWork(item: WorkItem) {
  const navigation = useAppNavigation();
  const { companyId = '' } = useAuth();
  const capability = (item.source === 'task' && item.capability !== VENDOR_BILL && item.capability) || '';
  const presentation = useRead({
    question: ['capability-presentation', companyId, capability],
    read: () => getCapabilityPresentation(companyId, capability),
    enabled: !!companyId && !!capability,
    staleTime: PRESENTATION_LIFE,
    retries: 2,
  });
  const route = navigation.getState().routeNames.find((name) => name === presentation.data?.screen_route);
  return {
    presentation,
    route,
    open: () => route && navigation.dispatch(CommonActions.navigate(route, paramsOf(item))),
  };
}
