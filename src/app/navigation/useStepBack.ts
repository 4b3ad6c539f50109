import { usePreventRemove, useRoute } from '@react-navigation/native';
import { keepAddress } from '@/platform/keepAddress';
import { addressOf } from './browserHistory';
import { useAppNavigation } from './navigation';

/** The navigation actions that mean "back": from the phone's button or gesture, and from a browser's. */
const WAYS_BACK = ['GO_BACK', 'POP', 'RESET'];

/** For a screen with several steps, such as a long form: "back" goes to the step before, and closes the screen only at the first one. */
export function useStepBack(stepBack: (() => void) | null) {
  const navigation = useAppNavigation();
  const { name } = useRoute();
  usePreventRemove(!!stepBack, ({ data: { action } }) => {
    if (!WAYS_BACK.includes(action.type) || !navigation.isFocused()) return navigation.dispatch(action);
    keepAddress(addressOf(name));
    stepBack?.();
  });
}
