import { usePreventRemove } from '@react-navigation/native';
import { useAppNavigation } from './navigation';

/** How going back reaches a screen: from the phone's button or gesture, and from a browser's. */
const WAYS_BACK = ['GO_BACK', 'POP', 'RESET'];

/** For a screen with steps of its own: while there is one to go back to, the system's back goes there and closes nothing. */
export function useStepBack(stepBack: (() => void) | null) {
  const navigation = useAppNavigation();
  usePreventRemove(!!stepBack, ({ data: { action } }) =>
    WAYS_BACK.includes(action.type) && navigation.isFocused() ? stepBack?.() : navigation.dispatch(action),
  );
}
