import { usePreventRemove, useRoute } from '@react-navigation/native';
import { keepAddress } from '@/platform/keepAddress';
import { addressOf } from './browserHistory';
import { useAppNavigation } from './navigation';

/** How going back reaches a screen: from the phone's button or gesture, and from a browser's. */
const WAYS_BACK = ['GO_BACK', 'POP', 'RESET'];

/** For a screen with steps of its own: while there is one to go back to, the system's back goes there and closes nothing. */
export function useStepBack(stepBack: (() => void) | null) {
  const navigation = useAppNavigation();
  const { name } = useRoute();
  usePreventRemove(!!stepBack, ({ data: { action } }) => {
    if (!WAYS_BACK.includes(action.type) || !navigation.isFocused()) return navigation.dispatch(action);
    keepAddress(addressOf(name));
    stepBack?.();
  });
}
