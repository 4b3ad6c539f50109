/*
 * Plays sales on the shop floor, from the choice of a customer through cart and checkout to a
 * quote. The cart and its session live in the database and are shared by a salesperson's devices,
 * so the tests check that a finished sale clears them and leaves other customers' carts alone.
 * Waits on visible text stand before steps that depend on loaded data. Each test uses a
 * salesperson of its own for the sale.
 */
import { demoId } from '@backend/demo/ids';
import { sql } from '@backend/testing/rows';
import { addVat } from './mainRoad/selling';
import { closeApps, openApp } from './support/app';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

afterAll(closeApps);

test('one of two customers gets a quote with a discount for the manager; the other keeps the cart', async () => {
  const sara = await openApp('sara');
  await sara.getByRole('tab', { name: 'Sales' }).click();
  await sara.getByText('Nordvik Outdoor Rug').waitFor();
  await sara.getByRole('button', { name: 'Claire Keller', pressed: false }).click();
  // The pressed state confirms that the cart has changed hands; a tap any earlier could alter the
  // first customer's cart.
  await sara.getByRole('button', { name: 'Claire Keller', pressed: true }).waitFor();

  // Five sofas less 1,600 are within the limit; two are not.
  const sofa = 'Marlow 2-Seater Sofa';
  // Four taps on top of the one sofa in the cart make five.
  for (let tap = 0; tap < 4; tap++) await press(sara, `More quantity of ${sofa}`);
  await typeInto(sara.getByLabel(`Discount on ${sofa}`), '1,600');
  await press(sara, 'Complete Sale');
  await sara.getByRole('button', { name: 'Back — Create Quote' }).click();
  // Five less three leaves two, while the discount stays at 1,600. Spread over fewer sofas, the
  // same amount passes the 8 % limit.
  for (let tap = 0; tap < 3; tap++) await press(sara, `Less quantity of ${sofa}`);
  await sara.getByText('Needs approval · limit 8%').waitFor();
  await press(sara, 'Complete Sale — Needs Approval');
  await press(sara, 'Continue');
  await sara.getByRole('checkbox', { name: 'Use customer address', checked: true }).waitFor();
  await addVat(sara);

  // Her tablet stands at the same checkout.
  const tablet = await openApp('sara');
  await tablet.getByRole('tab', { name: 'Sales' }).click();
  await tablet.getByRole('button', { name: 'Claire Keller' }).click();
  await press(tablet, 'Complete Sale — Needs Approval');
  await press(tablet, 'Continue');
  await tablet.getByText('Order Summary').waitFor();

  await press(sara, 'Create Quote');
  await sara.getByText('Approvers have been notified.').waitFor();
  await sara.getByText('Quote Summary').waitFor();
  // The first quote has used up the cart, so this one is refused instead of selling the same items
  // twice.
  await press(tablet, 'Create Quote');
  await tablet.getByText('The cart no longer holds these items').waitFor();
  await press(sara, 'OK');

  const [quote] = await sql<{ id: string; quote_number: string }>(
    "select id, quote_number from quotes where discount_approval_status = 'pending_approval' order by created_at desc limit 1",
  );
  await sara.getByText(quote?.quote_number ?? 'no quote').waitFor();
  // Ordering by unit price fixes the sequence of the rows. The whole discount must sit on the two
  // sofas, and the made-to-order headboard keeps its link to the custom product.
  expect(
    await sql(
      'select quantity, discount_amount, custom_product_id from quote_items where quote_id = $1 order by unit_price',
      [quote?.id],
    ),
  ).toEqual([
    { quantity: 1, discount_amount: 0, custom_product_id: demoId('custom product:headboard') },
    { quantity: 2, discount_amount: 1600, custom_product_id: null },
    { quantity: 4, discount_amount: 0, custom_product_id: null },
  ]);

  await sara.goBack();
  await sara.getByRole('tab', { name: 'Sales' }).click();
  // The rug belongs to the customer who stays. It is awaited first because count does not wait,
  // and would also give 0 on a screen that is still loading.
  await sara.getByText('Nordvik Outdoor Rug').waitFor();
  expect(await sara.getByRole('button', { name: 'Claire Keller' }).count()).toBe(0);

  const khalid = await openApp('khalid');
  await openRoute(khalid, 'Inbox');
  await press(khalid, 'Approvals');
  await khalid.getByText(`Discount Approval - Quote ${quote?.quote_number}`).first().waitFor();
});

test('a walk-in orders a made-to-order item and gives a name at checkout', async () => {
  const omar = await openApp('omar');
  await omar.getByRole('tab', { name: 'Sales' }).click();
  await press(omar, 'Start Session');
  await press(omar, 'Walk-in Customer');
  await told(omar, 'Sales session started for walk-in customer');

  // Cuts one list and leaves the rest working, so the app has to notice that this part alone is
  // missing.
  const lists = await cutNetwork(
    omar,
    'before it is sent',
    (request) => request === 'GET product_categories',
  );
  await press(omar, 'Add Custom Product', /^Beds - Fabric/);
  await sees(omar, 'What this item is made of has not arrived. Please try again.');
  lists.restore();
  await press(omar, 'OK');
  await press(omar, 'Create New Custom Product');
  await typeInto(omar.getByLabel('Search everything'), 'corner');
  await omar.getByRole('button', { name: 'Corner Sofas, subcategory' }).click();
  await press(omar, 'Continue → Select Material');
  // Whoever only looks into the dialog finds the step as they left it.
  await typeInto(omar.getByLabel('Search materials...'), 'velvet');
  await press(omar, 'Add New', 'Cancel');
  expect(await omar.getByLabel('Search materials...').inputValue()).toBe('velvet');
  await press(omar, 'Add New');
  // The leading space and the capitals must not hide that Velvet exists; the dialog offers the
  // existing entry in place of a second one.
  await typeInto(omar.getByLabel('Material name'), ' VELVET');
  await press(omar, 'Add');
  await press(omar, 'Use existing');
  await press(omar, 'Natural oil');
  await press(omar, 'Skip Selection');
  // Typed with a thousands comma and one decimal, and read as 12,500.50 on the button below.
  await typeInto(omar.getByLabel('Selling Price *'), '12,500.5');
  await press(omar, 'Add to Cart • AED 12,500.50');
  await press(omar, 'Go to Cart');
  await omar.getByText('Corner Sofas - Velvet - Natural oil').waitFor();

  // The shop floor has no reception for a while.
  const gap = await cutNetwork(omar);
  // The tap counts on screen at once, 2 x 12,500.50 = 25,001.00, although nothing reaches the
  // backend.
  await press(omar, 'More quantity of Corner Sofas - Velvet - Natural oil');
  await omar.getByText('AED 25,001.00').first().waitFor();
  // Completing now would sell one piece where the screen shows two, so the sale must stop until
  // the change has arrived.
  await press(omar, 'Complete Sale');
  await told(omar, 'The last changes did not arrive.');
  gap.restore();
  await press(omar, 'Complete Sale');

  await omar.getByText('No customer selected').waitFor();
  await press(omar, 'Select Customer');
  await typeInto(omar.getByLabel('Search customers'), 'karim haddad');
  await press(omar, 'Karim Haddad');
  await told(omar, 'Sales session started for Karim Haddad');
  // The count is of lines, not pieces: the one line holds two sofas.
  await omar.getByText('Karim Haddad • 1 items').waitFor();
  await press(omar, 'Create Quote');
  await omar.getByText('Quote Summary').waitFor();

  // The newest quote must carry the name chosen at checkout and the same total as the cart.
  const [quote] = await sql(
    `select customer_name, grand_total, items -> 0 ->> 'name' as name from quotes order by created_at desc limit 1`,
  );
  expect(quote).toEqual({
    customer_name: 'Karim Haddad',
    grand_total: 25001,
    name: 'Corner Sofas - Velvet - Natural oil',
  });
  expect(
    await sql("select id from sales_bucket where user_id = $1 and status = 'active'", [demoId('user:omar')]),
  ).toEqual([]);
  // The nameless session that the sale began in is over too.
  expect(
    await sql(
      "select id from sales_sessions where salesman_id = $1 and status = 'active' and customer_id is null",
      [demoId('user:omar')],
    ),
  ).toEqual([]);
});

test('a customer whom a colleague serves gets a session of one’s own, and a second visit needs a reason', async () => {
  const khalid = await openApp('khalid');
  await khalid.getByRole('tab', { name: 'Sales' }).click();
  await press(khalid, 'Start Session');
  await typeInto(khalid.getByLabel('Search customers'), 'rania haddad');
  await press(khalid, 'Rania Haddad');
  await told(khalid, 'Sales session started for Rania Haddad');
  // No items means that the session is new and not the colleague's with its cart. The number
  // before the first space is used below to recognise it.
  const own = await khalid.getByText(/^SS-\d+ · 0 items$/).innerText();

  await openRoute(khalid, 'CustomerSelect');
  await typeInto(khalid.getByLabel('Search customers'), 'rania haddad');
  await press(khalid, 'Rania Haddad');
  // The notice must name Khalid's own session from the first visit, so choosing the customer again
  // joins it and opens no other.
  await khalid
    .getByText(`already has a session open today (${own.split(' ')[0]}). You have joined it.`)
    .waitFor();
  // He taps twice, and the second tap leaves alone what lies behind the question.
  await button(khalid, 'Start a new visit').dblclick();
  // Stays disabled while the reason is empty, so a stray second tap cannot start the visit.
  expect(await khalid.getByRole('button', { name: 'Start new visit' }).isDisabled()).toBe(true);
  await typeInto(khalid.getByLabel('Reason'), 'Came back with her husband');
  await press(khalid, 'Start new visit');
  await press(khalid, 'OK');
  // The first session and the new visit make two. Joining in between has added none.
  expect(
    await sql("select id from sales_sessions where salesman_id = $1 and status = 'active'", [
      demoId('user:khalid'),
    ]),
  ).toHaveLength(2);
});
