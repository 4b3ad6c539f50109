/*
 * Renders the home screen, the feed, the comments sheet and two story screens against a mocked
 * assistant service whose answers each test sets. Time is faked, so answers, repeated tries and
 * page timers move on only when a test lets time pass before it looks. The mocked navigation and
 * store read their route params, account and listeners from one shared object. Before each test
 * the mocks are reset, the query cache is emptied and the account changes, so that no state
 * carries over.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { StatusBar } from 'expo-status-bar';
import { RefreshControl } from 'react-native';
import * as service from '@/app/assistant/assistant';
import type { FeedComment, InsightDeckItem } from '@/app/assistant/assistantRecords';
import { CopilotHttpError } from '@/app/assistant/assistantRequest';
import { queryClient } from '@/app/backend/queryCache';
import { DeliveryMissionCard } from '@/deliveries/homeCard/DeliveryMissionCard';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { HomeFeedSection } from './feed/HomeFeedSection';
import { HomeScreen } from './HomeScreen';
import { InsightStoryScreen } from './insights/InsightStoryScreen';
import { ThreadCommentsSheet } from './social/ThreadCommentsSheet';
import { deckItem } from './testRows';
import { ThreadStoryScreen } from './threads/ThreadStoryScreen';

/**
 * Jest lifts the jest.mock calls above the imports and lets their factories use outer variables
 * only if the name begins with "mock". This object also serves as the route, which is why it has
 * params.
 */
const mockApp = {
  params: {},
  navigate: jest.fn(),
  // A placeholder until the first render, when the mocked useIsFocused puts its own state setter
  // here.
  setFocused: (_focused: boolean) => {},
  account: 0,
  listeners: new Set<() => void>(),
};
jest.mock('@/app/assistant/assistant');
jest.mock('@/ui/asking/alerts');
jest.mock('@/app/backend/client', () => ({}));
jest.mock('@/platform/useStillness', () => ({ useStillness: () => false }));
jest.mock('@/ui/read/useReturn');
// A mock function instead of a plain component, so that a test can count how often it is drawn.
jest.mock('@/deliveries/homeCard/DeliveryMissionCard', () => ({ DeliveryMissionCard: jest.fn(() => null) }));
jest.mock('./rings/TodayInsightsSection', () => ({ TodayInsightsSection: () => null }));
jest.mock('@/copilot/claims/ClaimAuditSheet', () => ({ ClaimAuditSheet: () => null }));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);
jest.mock('@react-navigation/native', () => ({
  useIsFocused() {
    // Real React state, so that a change of focus redraws the component using the hook. The setter
    // kept is that of the component that rendered last.
    const [focused, setFocused] = jest.requireActual('react').useState(true);
    mockApp.setFocused = setFocused;
    return focused;
  },
  useRoute: () => mockApp,
  // The hook returns a new object at each call, but navigate is the same mock throughout, so its
  // calls can be checked afterwards.
  useNavigation: () => ({ navigate: mockApp.navigate, getState: () => ({ routeNames: [] }) }),
}));
jest.mock('@/app/store', () => {
  // Built afresh at each call, so a raised account number shows up as a new user id at the next
  // read.
  const getState = () => ({
    auth: { user: { id: `user-${mockApp.account}`, name: 'Sara' } },
    navigationConfig: { screenPermissions: [] },
    notification: {},
  });
  // Set.add returns the set itself, which is truthy, so the expression yields the function that
  // unsubscribes.
  const subscribe = (listener: () => void) =>
    mockApp.listeners.add(listener) && (() => mockApp.listeners.delete(listener));
  return {
    store: { getState, subscribe },
    // This does not subscribe: a component that uses only this hook sees a new account at its next
    // render, not at once.
    useAppSelector: (select: (state: object) => unknown) => select(getState()),
  };
});

const assistant = jest.mocked(service);
/**
 * The error that fetch gives in React Native when no answer comes. The tests set it against
 * CopilotHttpError, where the service did answer and refused.
 */
const LOST = new TypeError('Network request failed');
/**
 * The async form also lets promises settle between timers, and act applies the resulting state
 * changes before the test goes on.
 */
const pass = (ms = 10) => act(() => jest.advanceTimersByTimeAsync(ms));
/**
 * With no match at all getAllByRole throws; the fallback is reached only when fewer than at + 1
 * buttons match.
 */
const button = (name: string | RegExp, at = 0) => screen.getAllByRole('button', { name })[at] ?? screen.root;
/**
 * Only sets what later reads will get. A deck already on the screen stays until something reads
 * again.
 */
const deal = (...items: InsightDeckItem[]) =>
  assistant.fetchMyInsightDeck.mockResolvedValue({ items, count: items.length });

async function press(name: string | RegExp, at = 0) {
  fireEvent.press(button(name, at));
  await pass();
}

/**
 * The params must be in place before render, since the mocked route is read while drawing. The
 * second pass gives time to work that starts only after the first answers.
 */
async function show(element: React.ReactElement, params = {}) {
  mockApp.params = params;
  render(element);
  await pass();
  await pass();
}

/**
 * The number is raised before the listeners run, so each of them already reads the new user.
 */
function changeAccount() {
  mockApp.account++;
  for (const listener of mockApp.listeners) listener();
}

beforeEach(() => {
  jest.useFakeTimers();
  // A reset removes answers as well as recorded calls, so every service function returns undefined
  // until a test sets it up. Exports that are not mock functions are skipped.
  for (const call of [...Object.values(assistant), showAlert])
    if (jest.isMockFunction(call)) call.mockReset();
  // Must come after the reset, which would wipe this default of an empty period.
  assistant.fetchMyWidgets.mockResolvedValue({ widgets: [], period: null, currency: 'AED' });
  queryClient.clear();
  // Comment drafts outlive their sheet but belong to an account, so a new account keeps them out
  // of the next test.
  changeAccount();
});

describe('the feed', () => {
  // Starts at one, so a post that has just been appreciated shows "2".
  const social = { appreciate_count: 1 } as InsightDeckItem['social'];
  // Even an empty sections array makes partitionFeed treat the item as a journey post. The extra
  // fields are spread last and can replace any of these.
  const post = (id: string, more = {}) =>
    deckItem(id, { thread: { anchor_type: 'customer', title: id, sections: [] }, social, ...more });
  // Gives the selected state of each heart in the order of the posts, so the length also tells how
  // many posts are drawn.
  const hearts = () =>
    screen
      .getAllByRole('button', { name: 'Appreciate' })
      .map(({ props }) => props.accessibilityState.selected);

  test('a broken card and an empty period take nothing else away, and a failed refresh hides the posts', async () => {
    jest.spyOn(console, 'error').mockImplementation(() => {});
    jest.spyOn(console, 'warn').mockImplementation(() => {});
    // The first item yields no post. The empty journey object of the second is truthy, so
    // partitionFeed keeps it and it fails only when drawn.
    deal(deckItem('only a story'), deckItem('broken', { journey: {} }), post('b'));
    await show(<HomeFeedSection />);
    expect(screen.getByText('This card could not be displayed.')).toBeTruthy();
    expect(screen.getByText('No figures for this month.')).toBeTruthy();
    await press(/^Period/);
    await press('Last Week');
    expect(assistant.fetchMyWidgets).toHaveBeenLastCalledWith({ preset: 'last_week' });
    await press('b: open story');
    // The index counts within the whole deck, where b is third; counted among the posts alone it
    // would be 1.
    expect(mockApp.navigate).toHaveBeenCalledWith('InsightStory', { startIndex: 2 });

    assistant.fetchMyInsightDeck.mockRejectedValue(LOST);
    // Not awaited, because the read ends only when the fake clock moves, which the next line does.
    // Waiting here would hang the test.
    void readAgain(['me']);
    await pass(5000);
    expect(screen.queryByLabelText('b: open story')).toBeNull();
  });

  test('a pull reads posts and figures anew and ends though they fail; the button brings both back', async () => {
    const pull = () => screen.UNSAFE_getByType(RefreshControl);
    deal(post('a'));
    await show(<HomeScreen />);
    assistant.fetchMyInsightDeck.mockRejectedValue(LOST);
    assistant.fetchMyWidgets.mockRejectedValue(LOST);
    fireEvent(pull(), 'refresh');
    await pass();
    // Ten milliseconds after the pull the failed reads are still being tried again, so the spinner
    // has to be on; five seconds later the tries are used up.
    expect(pull().props.refreshing).toBe(true);
    await pass(5000);
    expect(pull().props.refreshing).toBe(false);
    expect(screen.getByText(/^Couldn't load .*\. Pull down to retry\.$/)).toBeTruthy();
    expect(screen.queryByLabelText('a: open story')).toBeNull();

    deal(post('b'));
    assistant.fetchMyWidgets.mockResolvedValue({ widgets: [], period: null, currency: 'AED' });
    await press('Try again');
    expect(screen.getByText(/^No figures for /)).toBeTruthy();
    expect(screen.getByLabelText('b: open story')).toBeTruthy();
  });

  test('going to another tab changes the status bar and draws nothing anew', async () => {
    await show(<HomeScreen />);
    // mockClear returns the mock itself with its calls forgotten, so only drawings after this
    // point count.
    const drawn = jest.mocked(DeliveryMissionCard).mockClear();
    act(() => mockApp.setFocused(false));
    expect(screen.UNSAFE_queryByType(StatusBar)).toBeNull();
    expect(drawn).not.toHaveBeenCalled();
  });

  test('an appreciation shows in every post about its record; without an answer the deck is asked', async () => {
    // Post b is given the record that a is about, so the two must change together while c stays as
    // it is.
    deal(post('a'), post('b', { subject_id: 'order-a' }), post('c'));
    await show(<HomeFeedSection />);
    await press('Appreciate');
    expect(hearts()).toEqual([true, true, false]);
    expect(screen.getAllByText('2')).toHaveLength(2);

    // A refusal is an answer: both hearts return to their former state, and the deck is not read a
    // second time.
    assistant.toggleFeedSocial.mockRejectedValue(new CopilotHttpError(403, 'no'));
    await press('Appreciate', 1);
    expect(hearts()).toEqual([true, true, false]);
    expect(assistant.fetchMyInsightDeck).toHaveBeenCalledTimes(1);

    // Without an answer it is unknown whether the change arrived, so the deck is read again. The
    // new deck lacks b and marks c, hence two hearts, of which only the second is selected.
    assistant.toggleFeedSocial.mockRejectedValue(LOST);
    deal(post('a'), post('c', { social: { i_appreciated: true } }));
    await press('Appreciate', 2);
    expect(hearts()).toEqual([false, true]);
  });
});

describe('comments', () => {
  // Plays the service's own storage: tests compare it with what the sheet shows.
  let stored: FeedComment[];
  const sheet = (id: string) => (
    <ThreadCommentsSheet visible subjectType="order" subjectId={id} subjectLabel="" onClose={() => {}} />
  );
  const box = () => screen.getByLabelText('Comment');
  // The id is the length before the push, so the first comment gets "0" and the next "1".
  const keep = (content: string) => {
    const comment = { id: `${stored.length}`, author_name: 'Sara Haddad', created_at: '', content };
    stored.push(comment);
    return comment;
  };
  // Each answer is a copy, so a comment stored later does not slip into a list already handed out.
  const listWorks = () =>
    assistant.listFeedComments.mockImplementation(async () => ({ ok: true, comments: [...stored] }));

  beforeEach(async () => {
    stored = [];
    keep('Thanks');
    listWorks();
    await show(sheet('a'));
    // The draft repeats the stored comment word for word, so finding its text in the list does not
    // prove that it was sent.
    fireEvent.changeText(box(), 'Thanks');
  });

  test('a draft stays with its record and its account, and a success removes only what was sent', async () => {
    await show(sheet('b'));
    expect(box().props.value).toBe('');
    await show(sheet('a'));
    // The comment is stored only after 500 ms. The second press falls into that wait and must not
    // post again, which the count of two "Thanks" confirms.
    assistant.addFeedComment.mockImplementation(
      ({ content }) =>
        new Promise((resolve) => setTimeout(() => resolve({ ok: true, comment: keep(content) }), 500)),
    );
    await press('Send comment');
    await press('Send comment');
    fireEvent.changeText(box(), 'Thanks And more');
    await pass(1000);
    expect(screen.getAllByText('Thanks')).toHaveLength(2);
    // The sent "Thanks" and the space after it are cut from the front, and what was typed
    // meanwhile stays.
    expect(box().props.value).toBe('And more');
    changeAccount();
    await show(sheet('a'));
    expect(box().props.value).toBe('');
  });

  // The columns are what gets lost, whether the comment reaches the storage, the text left in the
  // box and the number of alerts.
  test.each([
    ['the request', false, 'Thanks', 1],
    ['the answer', true, '', 0],
  ])('when %s is lost the list decides', async (_, arrives, left, alerts) => {
    // Both cases reject. With arrives false nothing is stored; with true, keep runs before the
    // rejection, so only the list can tell them apart.
    assistant.addFeedComment.mockImplementation(async ({ content }) =>
      Promise.reject(arrives && keep(content)),
    );
    await press('Send comment');
    expect(box().props.value).toBe(left);
    expect(showAlert).toHaveBeenCalledTimes(alerts);
  });

  test('when answer and list are both lost, the second try does not post it again', async () => {
    assistant.addFeedComment.mockImplementation(async ({ content }) => Promise.reject(keep(content)));
    assistant.listFeedComments.mockRejectedValue(LOST);
    await press('Send comment');
    expect(showAlert).toHaveBeenCalledWith('No Answer', expect.stringContaining('No answer came'));
    listWorks();
    await press('Send comment');
    // The first try did store the comment, making two. The second finds it in the list and clears
    // the box; a repeated post would have made three.
    expect([stored.length, box().props.value]).toEqual([2, '']);
  });
});

describe('a thread story', () => {
  // Record 0 alone forbids comments, which is why the Comments button is missing on it.
  const story = (n: number) => ({
    subject_id: `${n}`,
    number: `No. ${n}`,
    social: { comments_allowed: n !== 0 },
  });

  test('a page shows no record until its own answer is there', async () => {
    // The first batch answers without delay, later ones after 500 ms, which leaves time to look at
    // a page whose record is not there yet.
    assistant.fetchDomainStory.mockImplementation(async (_, offset = 0) => {
      if (offset) await new Promise((resolve) => setTimeout(resolve, 500));
      const chapters = [{ subject_type: 'late', n: 18, offset: 12 }];
      return {
        total: '30',
        overview: {},
        chapters,
        stories: Array.from({ length: 12 }, (_, at) => story(offset + at)),
      };
    });
    await show(<ThreadStoryScreen />, { anchorType: 'domain_sales' });
    await press('Next record');
    expect(screen.getByText('No. 0')).toBeTruthy();
    expect(screen.queryByLabelText('Comments')).toBeNull();
    await press('late, 18 records');
    // An overview page comes before the 30 records, so there are 31 pages. Record 12 follows the
    // overview and records 0 to 11, which makes it page 14.
    expect(screen.getByText('14/31')).toBeTruthy();
    expect(screen.queryByText(/^No\. /)).toBeNull();
    await pass(600);
    expect(screen.getByText('No. 12')).toBeTruthy();
    await press('Previous record');
    // Record 11 is the last of the first batch, already read, so it shows without another wait.
    expect(screen.getByText('No. 11')).toBeTruthy();
  });

  // A refusal with status 403 is final after one try, while a lost connection is tried three times
  // before the message appears.
  test.each([
    [new CopilotHttpError(403, 'no'), 'You do not have access to this journey.', 1],
    [LOST, 'This journey could not be opened.', 3],
  ])('%s reads "%s" after %d tries', async (error, text, tries) => {
    assistant.fetchThreadStory.mockRejectedValue(error);
    await show(<ThreadStoryScreen />, { subjectType: 'order', subjectId: 'a' });
    await pass(5000);
    expect(screen.getByText(text)).toBeTruthy();
    expect(assistant.fetchThreadStory).toHaveBeenCalledTimes(tries);
  });
});

// Starting at b, the deck loses a, so b moves from second to first place and has to stay on the
// screen.
test('the player follows its card into a new deck, and waits for an open audit sheet', async () => {
  const [a, b, c] = [deckItem('a'), deckItem('b'), deckItem('c', { claim_ids: { one: '1', two: '2' } })];
  deal(a, b, c);
  await show(<InsightStoryScreen />, { startIndex: 1 });
  deal(b, c);
  void readAgain(['me']);
  await waitFor(() => screen.getByText('1 / 2'));
  expect(screen.getByText('Title b')).toBeTruthy();
  await pass(6000);
  // Card c has two claims, so each gets a chip of its own. The audit sheet is mocked to draw
  // nothing and is never closed, so even 20 seconds must not turn the page.
  await press('Verify two');
  await pass(20_000);
  expect(screen.getByText('Title c')).toBeTruthy();
});
