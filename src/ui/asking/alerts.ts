import { Alert, type AlertButton, type AlertOptions, AppState, Platform } from 'react-native';
import { closeAlert } from '@/platform/alert/closeAlert';
import { askingScreen, type IsGone } from './askingScreen';

/**
 * Shows the app's alerts one after another. A phone would close the open alert when the next one is shown. Android shows three buttons at
 * most; longer lists belong into the choice sheet.
 */
type Waiting = [title: string, message?: string, buttons?: AlertButton[], options?: AlertOptions];

const waiting: Waiting[] = [];
const askedBy = new WeakMap<Waiting, string | undefined>();
/** Counts the alerts that were shown, so that a late "closed" of an earlier one doesn't end the present one. */
let shown = 0;
let open = false;
let watching = false;

/**
 * For so long after an answer the next alert waits. On a slow phone people tap twice, and the second tap would press a button of the next
 * question.
 */
const LATE_TAPS = 600;
let answeredAt = 0;
/** Called for an answer in the choice sheet, too. */
export const noteAnswer = () => {
  answeredAt = Date.now();
};
/** Never below zero: before the first answer it would be so far below that a browser waits for days. */
const lateTapsLeft = () => Math.max(0, Math.min(answeredAt + LATE_TAPS - Date.now(), LATE_TAPS));
/** For a question in the choice sheet that follows an alert. */
export const afterLateTaps = () =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, lateTapsLeft());
  });
let delay: ReturnType<typeof setTimeout> | undefined;

export function showAlert(...alert: Waiting) {
  // A second tap on the same button must not ask the same question again.
  if (waiting.some(([title, message]) => title === alert[0] && message === alert[1])) return;
  waiting.push(alert);
  askedBy.set(alert, askingScreen());
  watchReturns();
  if (!open) showNext();
}

/** For work that continues behind an alert, such as a camera that reads codes. */
export const isAlertOpen = () => open;

/** Asks the user to confirm. True only after a press on the button `yes`. */
export const confirm = (title: string, message: string, yes: string, style?: AlertButton['style']) =>
  new Promise<boolean>((resolve) =>
    showAlert(
      title,
      message,
      [
        { text: yes === 'Yes' ? 'No' : 'Cancel', style: 'cancel', onPress: () => resolve(false) },
        { text: yes, style, onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );

const isQuestion = ([, , buttons]: Waiting) =>
  !!buttons?.some(({ style }) => style === 'cancel' || style === 'destructive');

/** Closes the questions of screens that are gone, as if the user had said no. Messages without a choice stay to be read. */
export const withdrawQuestions = (isGone: IsGone) =>
  withdraw((alert) => isQuestion(alert) && isGone(askedBy.get(alert)));

/** Closes all alerts at sign-out, so that the next user doesn't see them. */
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
  const wait = lateTapsLeft();
  if (isQuestion(next) && wait) delay = setTimeout(() => next === waiting[0] && show(next), wait);
  else show(next);
}

function show([title, message, buttons, options]: Waiting) {
  shown += 1;
  const number = shown;
  const answered = (action?: () => void) => () => {
    if (number !== shown || !open) return;
    open = false;
    noteAnswer();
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
