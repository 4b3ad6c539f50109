import type { NavigationState, PartialState } from '@react-navigation/native';
import { withdrawQuestions } from '@/ui/asking/alerts';
import { setAskingScreen } from '@/ui/asking/askingScreen';
import { withdrawChoices } from '@/ui/asking/ChoiceSheet';
import { navigationRef } from './navigationRef';

type State = NavigationState | PartialState<NavigationState> | undefined;

const keysOf = (state: State): (string | undefined)[] =>
  state?.routes.flatMap((route) => [route.key, ...keysOf(route.state)]) ?? [];

export const noteAskingScreens = () =>
  setAskingScreen(() => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.key : undefined));

/**
 * Closes the questions of screens that are gone. A browser's back button closes a screen and leaves its question open, and a yes would
 * then change a record that the user no longer sees.
 */
export function endQuestionsOfClosedScreens(state: State) {
  const open = keysOf(state);
  const isGone = (screen?: string) => !!screen && !open.includes(screen);
  withdrawQuestions(isGone);
  withdrawChoices(isGone);
}
