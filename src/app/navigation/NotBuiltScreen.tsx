import { useRoute } from '@react-navigation/native';
import { Notice } from '@/ui/Notice';
import { NoticeScreen } from '@/ui/NoticeScreen';
import { useLeaveScreen } from './useLeaveScreen';

/** Stands at the routes whose screens are still to come. */
export function NotBuiltScreen() {
  const { name } = useRoute();
  const leave = useLeaveScreen();
  return (
    <NoticeScreen title={name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ')} onBack={leave}>
      <Notice icon="construct-outline" title="This screen is not available yet." />
    </NoticeScreen>
  );
}
