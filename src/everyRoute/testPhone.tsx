import { format } from 'node:util';
import { StackActions } from '@react-navigation/native';
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native/pure';
import { Component, Profiler, type ReactNode } from 'react';
import { App } from '@/app/App';
import { navigationRef } from '@/app/navigation/navigationRef';
import { signOut as signOutOfApp } from '@/app/signin/signOut';
import { looseTexts } from './looseTexts';

const PASSWORD = 'Showroom1!';
const shownRoute = () => (navigationRef.isReady() ? navigationRef.getCurrentRoute()?.name : undefined);
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Runs the app, and notes every crash, logged error, refused read, and every text outside `<Text>` that it draws, however briefly. */
export function testPhone() {
  const faults = new Set<string>();
  const requests = watchRequests((fault) => faults.add(fault));
  let signedIn: string | null = null;
  let app: ReturnType<typeof render> | undefined;

  // Answers arrive when they will, as on a phone, and not inside `act`.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  jest.spyOn(console, 'log').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation((...words) => faults.add(`Logged: ${format(...words)}`));

  function inspect() {
    for (const text of looseTexts(app?.toJSON() ?? null)) faults.add(`Outside <Text>: ${text}`);
  }

  /** Also after a screen has crashed the app, so that the other routes are still judged by themselves. */
  async function switchOn() {
    if (navigationRef.isReady()) return;
    app = undefined;
    app = render(
      <Profiler id="app" onRender={inspect}>
        <Crashes>
          <App />
        </Crashes>
      </Profiler>,
    );
    await waitFor(() => expect(shownRoute()).toBeDefined());
    await requests.ended();
  }

  async function signOut() {
    await switchOn();
    if (signedIn) await signOutOfApp();
    signedIn = null;
    await waitFor(() => expect(shownRoute()).toBe('Login'));
  }

  async function signIn(employee: string) {
    await switchOn();
    if (signedIn === employee) return;
    await signOut();
    fireEvent.changeText(screen.getByLabelText('Email'), employee);
    fireEvent.changeText(screen.getByLabelText('Password'), PASSWORD);
    fireEvent.press(screen.getByRole('button', { name: 'Sign In' }));
    await waitFor(() => expect(shownRoute()).toBe('home'));
    signedIn = employee;
    await requests.ended();
  }

  /** Lets the route load and leaves it again. Tells where it led, and the faults since the route before. */
  async function open(name: string, params?: object) {
    navigationRef.dispatch({ type: 'NAVIGATE', payload: { name, params } });
    await requests.ended();
    const shown = shownRoute();
    if (shown && name !== 'MainTabs' && navigationRef.canGoBack()) {
      navigationRef.dispatch(StackActions.popToTop());
      await requests.ended();
    }
    const found = [...faults];
    faults.clear();
    return { shown, faults: found };
  }

  return { signIn, signOut, open, switchOff: () => app?.unmount() };
}

/** React logs the errors that a boundary catches; the others would pass unseen. */
class Crashes extends Component<{ children: ReactNode }> {
  override state = { crashed: false };
  static getDerivedStateFromError = () => ({ crashed: true });

  override render() {
    return this.state.crashed ? null : this.props.children;
  }
}

/** Reads of a table that don't name the company. A user can also be asked for by an id. */
const OF_EVERY_COMPANY = /\/rest\/v1\/(?!rpc|companies|users.*\b(id|cognito_sub)=)(?!.*\bcompany_id=)/;

/**
 * A screen may draw a refused read without logging it, and other companies' rows among its own. No fault: 406, no such
 * row, and a missing procedure, for which the app has other ways.
 */
function watchRequests(tell: (fault: string) => void) {
  const { fetch } = globalThis;
  let running = 0;
  let sent = 0;
  globalThis.fetch = async (input, init) => {
    running++;
    sent++;
    try {
      const answer = await fetch(input, init);
      const text = await answer.clone().text();
      const harmless = answer.ok || answer.status === 406 || text.includes('PGRST202');
      if (!harmless && answer.url.includes('/rest/v1/')) tell(`Refused: ${answer.url} ${text}`);
      if (OF_EVERY_COMPANY.test(answer.url)) tell(`Of every company: ${answer.url}`);
      return answer;
    } finally {
      running--;
    }
  };
  return {
    /** An answer is drawn, and may lead to the next request, some turns later; a busy machine only makes turns longer. */
    async ended() {
      for (let quietTurns = 0; quietTurns < 8; ) {
        const before = sent;
        await pause(5);
        quietTurns = running === 0 && sent === before ? quietTurns + 1 : 0;
      }
    },
  };
}
