/*
 * Follows the home feed for several users: an insight down to its list, a comment on an order that
 * a colleague reads, and a driver's day. Where the first requests matter, the app is opened
 * without a user, the network rule is set, and only then does the user sign in.
 */
import { closeApps, openApp, restartApp, signIn } from './support/app';
import { cutNetwork } from './support/network';
import { button, buttons, press, sees } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

test('an insight plays on, is verified and leads to its list; the period survives a restart', async () => {
  const layla = await openApp();
  let reads = 0;
  // The counter cuts only the first read of the figures: reads is 0 and !reads++ is true, then it
  // is 1 and later reads pass. Revenue must therefore appear without the user doing anything.
  await cutNetwork(
    layla,
    'before it is sent',
    (request) => request.endsWith('crm_overview_stats') && !reads++,
  );
  await signIn(layla, 'layla');
  await button(layla, /^Revenue/).waitFor();
  await press(layla, /^For you/);
  await sees(layla, /things to look at today/);
  await press(layla, /^Verify this number/);
  await sees(layla, /^Added up from these \d+ record/);
  await press(layla, 'Close');
  await press(layla, 'Open invoices');
  await layla.waitForURL('**/Invoices*');
  await layla.goBack();

  await press(layla, /^Period: This Month/);
  await press(layla, 'Last Week');
  await restartApp(layla);
  await button(layla, /^Period: Last Week/).waitFor();
});

test("a comment on an order's story is posted once though its answer is lost, and a colleague sees it", async () => {
  const [sara, khalid] = await Promise.all([openApp('sara'), openApp('khalid')]);
  const post = buttons(sara, /^SO-\S+ for /).first();
  const [number = ''] = (await post.getAttribute('aria-label'))?.split(' ') ?? [];
  await post.click();
  await sees(sara, /^ITEMS \(\d+\)/);
  await press(sara, 'Comments');
  await typeInto(sara.getByLabel('Comment', { exact: true }), 'Call before noon');
  await cutNetwork(sara, 'before its answer arrives', (request) => /^POST .*comment$/.test(request));
  await press(sara, 'Send comment');
  // The emptied field is the sign that the app took the comment as posted, although the answer was
  // lost.
  await sara.waitForFunction(() => document.querySelector('textarea')?.value === '');

  await press(khalid, 'From lead to order: open story');
  await press(khalid, 'Open Orders');
  // Walks through the open orders until the visible title is the one commented on. The colleague's
  // list need not start there, and an order that never comes up ends in the test's timeout.
  for (;;) {
    const title = await khalid
      .getByText(/^SO-[\d-]+$/)
      .filter({ visible: true })
      .last()
      .innerText();
    if (title === number) break;
    await press(khalid, 'Next record');
  }
  await press(khalid, 'Comments');
  await sees(khalid, 'Call before noon');
  expect(await khalid.getByText('Call before noon').count()).toBe(1);
});

test("a driver's frame and route wait for no assistant, and his feed holds no sales", async () => {
  const bilal = await openApp();
  // Requests to the assistant wait on a promise that is resolved further down by answer(). Until
  // then the route, the profile and the way back must work without it.
  let answer = () => {};
  const silence = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await bilal.route('**/assistant/me/**', (route) => silence.then(() => route.continue()));
  await signIn(bilal, 'bilal');
  await sees(bilal, "Today's Route");
  await press(bilal, 'Profile');
  await button(bilal, 'Sign Out').waitFor();
  await bilal.goBack();

  answer();
  await button(bilal, 'On the road: open story').waitFor();
  await sees(bilal, 'Stops left today');
  // Counted only after the story and the stops have arrived, since an empty feed would pass too
  // early.
  expect(await button(bilal, /^(SO-|From lead to order|Scan product)/).count()).toBe(0);
});
