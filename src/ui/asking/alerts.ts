import { Alert, type AlertButton, type AlertOptions, AppState, Platform } from 'react-native';
import { closeAlert } from '@/platform/alert/closeAlert';
import { askingScreen, type IsGone } from './askingScreen';

/**
 * The app's questions and notices, one after another. A phone closes the alert that is open when the next one comes, and
 * Android shows three buttons at the most: longer lists belong to the choice sheet.
 */
type Waiting = [title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions];

const waiting: Waiting[] = [];
const askedBy = new WeakMap<Waiting, string | undefined>();
/** Counts the alerts put on the screen; only the latest one can end itself. */
let shown = 0;
let open = false;
let watching = false;

/** Further taps on an answer, on a slow phone above all, must not answer the next question, whose buttons come up there. */
const LATE_TAPS = 600;
let answeredAt = 0;
let delay: ReturnType<typeof setTimeout> | undefined;

export function showAlert(...alert: Waiting) {
  // A second tap on a button asks what is being asked already.
  if (waiting.some(([title, message]) => title === alert[0] && message === alert[1])) return;
  waiting.push(alert);
  askedBy.set(alert, askingScreen());
  watchReturns();
  if (!open) showNext();
}

/** For what goes on behind an alert, such as a camera reading codes. */
export const isAlertOpen = () => open;

/** Asks before something is done: only the button `yes` is a yes. */
export const confirm = (title: string, message: string, yes: string, style?: AlertButton['style']) =>
  new Promise<boolean>((resolve) =>
    showAlert(
      title,
      message,
      [
        { text: 'Cancel', style: 'cancel', onPress: () => resolve(false) },
        { text: yes, style, onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );

const isQuestion = ([, , buttons]: Waiting) =>
  !!buttons?.some(({ style }) => style === 'cancel' || style === 'destructive');

/** Ends, as a no, the questions of screens that have been closed. What only tells something is still to be read. */
export const withdrawQuestions = (isGone: IsGone) =>
  withdraw((alert) => isQuestion(alert) && isGone(askedBy.get(alert)));

/** Nothing that was meant for the last user is shown to the next. */
export const withdrawAlerts = () => withdraw(() => true);

function withdraw(isOver: (alert: Waiting) => boolean) {
  const over = waiting.filter(isOver);
  if (!over.length) return;
  if (open && over[0] === waiting[0]) {
    open = false;
    closeAlert();
  }
  waiting.splice(0, waiting.length, ...waiting.filter((alert) => !over.includes(alert)));
  for (const [, , buttons, options] of over) {
    (options?.onDismiss ?? buttons?.find(({ style }) => style === 'cancel')?.onPress)?.();
  }
  if (!open) showNext();
}

function showNext() {
  clearTimeout(delay);
  const [next] = waiting;
  open = next !== undefined;
  if (!next) return;
  const wait = Math.min(answeredAt + LATE_TAPS - Date.now(), LATE_TAPS);
  if (isQuestion(next) && wait > 0) delay = setTimeout(() => next === waiting[0] && show(next), wait);
  else show(next);
}

function show([title, message, buttons, options]: Waiting) {
  shown += 1;
  const number = shown;
  const answered = (action?: () => void) => () => {
    if (number !== shown || !open) return;
    open = false;
    answeredAt = Date.now();
    waiting.shift();
    action?.();
    if (!open) showNext();
  };
  const all = buttons?.length ? buttons : [{ text: 'OK' }];
  Alert.alert(
    title,
    message,
    all.map((button) => ({ ...button, onPress: answered(button.onPress) })),
    { ...options, onDismiss: answered(options?.onDismiss) },
  );
}

/** Android may drop the open alert while the app is in the background, and then never reports an answer: show it anew. */
function watchReturns() {
  if (watching || Platform.OS !== 'android') return;
  watching = true;
  AppState.addEventListener('change', (state) => {
    if (state === 'active' && open) showNext();
  });
}
