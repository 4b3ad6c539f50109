/*
 * Takes stock work through the app: scanning a chair, filling a cart, adjusting and moving stock,
 * making a warehouse, receiving goods and inspecting them. The tests for a salesman ask which
 * customer's session gets the scanned goods when visits start or end at awkward moments; those for
 * the storekeeper ask that a write whose answer was lost is not done twice. The scanner is fed by
 * holding a code before the camera, which has to be taken away again before the next step. Most
 * outcomes are read back from the database.
 */
import { demoId } from '@backend/demo/ids';
import { insert, sql } from '@backend/testing/rows';
import type { Page } from 'playwright-core';
import { closeApps, openApp } from './support/app';
import { holdCode, takeCodeAway } from './support/camera';
import { cutNetwork } from './support/network';
import { openRoute } from './support/routes';
import { button, press, sees, told } from './support/taps';
import { typeInto } from './support/typing';

const company_id = demoId('company:oasis');
const productId = demoId('product:13');
/**
 * The barcode is filled in from the database before the first test, so it may be read only inside
 * tests and helpers, not while the file is loading.
 */
const CHAIR = { name: 'Fjord Dining Chair', barcode: '' };

beforeAll(async () => {
  Object.assign(CHAIR, (await sql('select barcode from products where id = $1', [productId]))[0]);
});
// A test that fails between holding a code and taking it away would otherwise leave it before the
// camera of the next one.
afterEach(takeCodeAway);
afterAll(closeApps);

/**
 * Adjusting, transferring, making a warehouse and inspecting all go through this one call, so a
 * single condition serves for every cut on them.
 */
const isWriting = (request: string) => request === 'POST rpc/commit_writes';

/**
 * Gives the labels in the order of the page, so the tests check which actions are offered and also
 * their order. It does not wait for the sheet, which has to be open already, as it is after
 * scanChair.
 */
const offered = (page: Page) =>
  page
    .getByRole('dialog')
    .getByRole('button')
    .evaluateAll((buttons) => buttons.map((one) => one.ariaLabel));

/** The product is in the main warehouse only. */
async function stockMain(id: string, units: number) {
  // Rows are removed before the new one is written, so a second call sets the stock and does not
  // add to it.
  await sql('delete from warehouse_stock where product_id = $1', [id]);
  await sql(
    'insert into warehouse_stock (company_id, product_id, warehouse_id, quantity_on_hand) values ($1, $2, $3, $4)',
    [company_id, id, demoId('warehouse:2'), units],
  );
}

/** The units in each warehouse, the fewest first. */
const shelves = async (id: string) =>
  (
    await sql('select quantity_on_hand as held from warehouse_stock where product_id = $1 order by 1', [id])
  ).map(({ held }) => held);

/**
 * The code stays in view until the product's sheet has opened, and is removed at once so that the
 * scanner cannot read it again when it returns.
 */
async function scanChair(page: Page) {
  await press(page, 'Barcode');
  holdCode(CHAIR.barcode, 'ean13');
  await page.getByRole('dialog').getByText('Swipe down to close').waitFor();
  takeCodeAway();
}

test('a barcode becomes a sheet for a salesperson, and a line with a discount within her limit in the cart of the customer at hand', async () => {
  // Her phone still shows a visit that was left open yesterday, and then the first customer of today comes.
  await sql("update sales_sessions set started_at = started_at - interval '1 day' where status = 'active'");
  const sara = await openApp('sara');
  await sara.getByRole('tab', { name: 'Sales' }).click();
  await sees(sara, 'Nordvik Outdoor Rug');
  // The session is added after the cart has shown yesterday's goods, so the app has to find out by
  // itself that another customer is now at hand.
  const session_id = demoId('first visit of today');
  await insert('sales_sessions', [
    { id: session_id, company_id, salesman_id: demoId('user:sara'), session_number: 'SS-TODAY' },
  ]);
  await press(sara, 'Scan QR');
  holdCode('no such product');
  await sees(sara, 'Product not found');
  takeCodeAway();
  await press(sara, 'OK');

  await scanChair(sara);
  // A salesperson may look and sell. The storekeeper gets Adjust, Transfer and Edit for the same
  // chair further down, and here neither cost, margin nor supplier may be shown.
  expect(await offered(sara)).toEqual(['Details', 'Add to Cart', 'Scan Again']);
  expect(await sara.getByText(/^(Cost|Margin|Supplier)$/).count()).toBe(0);
  // An image has a naturalWidth of 0 until it has loaded, so this waits for the picture itself and
  // not just for its element.
  await sara.waitForFunction(() =>
    [...document.images].some((image) => image.src.includes('/chair/') && image.naturalWidth),
  );
  // The 50 percent asked for is more than she may give, so the price stops at AED 855. The cart
  // then shows a discount of 95 and a line total of 855, which together make 950 before the
  // discount.
  await typeInto(sara.getByLabel('Discount percent'), '50');
  await sees(sara, 'Min price: AED 855');
  // The goods are added but the answer is lost. The row read below must still have a quantity of
  // 1, in the session of today's customer and not in yesterday's.
  await cutNetwork(sara, 'before its answer arrives', (request) =>
    request.endsWith('add_to_sales_bucket_v2'),
  );
  await press(sara, 'Add to Cart');
  await press(sara, 'View Bucket');
  expect(await sara.getByLabel(`Discount on ${CHAIR.name}`).last().inputValue()).toBe('95');
  // Leaving the scanner must also end the camera picture.
  expect(await sara.locator('video').count()).toBe(0);
  const mine = [productId, demoId('user:sara')];
  expect(
    await sql(
      "select session_id, quantity, line_total from sales_bucket where product_id = $1 and user_id = $2 and status = 'active'",
      mine,
    ),
  ).toEqual([{ session_id, quantity: 1, line_total: 855 }]);

  await openRoute(sara, 'ProductDetail', { productId });
  await sees(sara, 'Stock by Warehouse');
  expect(
    await sara.getByRole('button', { name: /Stock$|Transfer|Edit product|Delete Product/ }).count(),
  ).toBe(0);
});

/**
 * Only builds the row; inserting it is up to the caller. The id comes from the name, so each visit
 * needs a name of its own, and the default start is taken anew at every call.
 */
const omarsVisit = (name: string, started_at = new Date()) => ({
  id: demoId(`visit ${name}`),
  company_id,
  salesman_id: demoId('user:omar'),
  session_number: `SS-${name}`,
  started_at,
});

/** As the front desk does it, with a notice that shows over the scanner. */
async function sendToOmar(omar: Page, visit: ReturnType<typeof omarsVisit>) {
  // The session is stored before the notice, so whoever reacts to the notice can already find the
  // visit.
  await insert('sales_sessions', [visit]);
  const notice = { company_id, user_id: visit.salesman_id, type: 'alert', title: 'Customer assigned to you' };
  await insert('inbox_items', [notice]);
  await sees(omar, notice.title);
}

const omarsChairs = () =>
  sql("select session_id from sales_bucket where product_id = $1 and user_id = $2 and status = 'active'", [
    productId,
    demoId('user:omar'),
  ]);

/**
 * Active visits or chairs left in the cart by an earlier test would change which session the next
 * chair goes to, so the salesman starts with neither.
 */
async function endOmarsVisits() {
  await sql("update sales_sessions set status = 'completed' where salesman_id = $1", [demoId('user:omar')]);
  await sql('delete from sales_bucket where user_id = $1', [demoId('user:omar')]);
}

test('a customer whom the desk sends meanwhile does not get the goods of one who has no session', async () => {
  await endOmarsVisits();
  const omar = await openApp('omar');
  await openRoute(omar, 'QRScanner', { context: 'sales' });
  // The chair is scanned while nobody is being served. The customer who arrives before Add to Cart
  // must not receive it, so the row has no session.
  await scanChair(omar);
  await sendToOmar(omar, omarsVisit('NEXT'));
  await press(omar, 'Add to Cart', 'View Bucket');
  expect(await omarsChairs()).toEqual([{ session_id: null }]);
});

test("nor those of yesterday's customer, whose visit ends while they are shown", async () => {
  await endOmarsVisits();
  // The start lies 24 hours back, 24 times 3,600,000 milliseconds, which makes it yesterday's
  // visit. The cart must show it before the scanner opens, so that the scan belongs to that visit.
  const last = omarsVisit('OPEN', new Date(Date.now() - 24 * 3_600_000));
  await insert('sales_sessions', [last]);
  const omar = await openApp('omar');
  await omar.getByRole('tab', { name: 'Sales' }).click();
  await sees(omar, last.session_number);
  await openRoute(omar, 'QRScanner', { context: 'sales' });
  await scanChair(omar);

  await sql("update sales_sessions set status = 'completed' where id = $1", [last.id]);
  const next = omarsVisit('SENT');
  await sendToOmar(omar, next);
  // Long enough to turn to the next customer, which the scanner must not do now.
  await omar.waitForTimeout(1_500);
  await press(omar, 'Add to Cart');
  // Adding is refused because the visit that the sheet was opened for has ended. The goods must be
  // scanned again to go to the next customer, and the single row at the end shows that the refused
  // press added nothing.
  await told(omar, 'This session has ended.');
  await press(omar, 'Scan Again');
  await scanChair(omar);
  await press(omar, 'Add to Cart', 'View Bucket');
  expect(await omarsChairs()).toEqual([{ session_id: next.id }]);
});

test('a scanner that was left open overnight scans for the first customer of the day', async () => {
  await endOmarsVisits();
  const tomorrow = new Date(Date.now() + 24 * 3_600_000);
  // The first customer's start is set to tomorrow because the phone's clock is moved there as
  // well. Both have to agree on the day for the visit to count as today's.
  const [last, first] = [omarsVisit('LAST'), omarsVisit('FIRST', tomorrow)];
  await insert('sales_sessions', [last]);
  const omar = await openApp('omar');
  await omar.getByRole('tab', { name: 'Sales' }).click();
  await sees(omar, last.session_number);
  await openRoute(omar, 'QRScanner', { context: 'sales' });

  // He looks at the phone before anybody has come, and has it in his hand when the desk sends the first customer.
  await omar.clock.setSystemTime(tomorrow);
  // The event makes the app ask for the active session again, and the wait is set up before it
  // fires so that the answer is not missed. That read is over before the new customer exists, so
  // the app has to notice the visit afterwards.
  await Promise.all([
    omar.waitForResponse(/get_active_session/),
    omar.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))),
  ]);
  await sendToOmar(omar, first);
  await scanChair(omar);
  await press(omar, 'Add to Cart', 'View Bucket');
  expect(await omarsChairs()).toEqual([{ session_id: first.id }]);
});

test('the storekeeper scans the same chair, writes some off through a gap in the network, and moves the rest', async () => {
  // A fixed stock makes the later figures certain: taking 13 from 12 would give -1 and is refused,
  // and taking 2 leaves 10.
  await stockMain(productId, 12);
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'InventoryHub');
  await press(tariq, 'Scan product');
  await scanChair(tariq);
  expect(await offered(tariq)).toEqual(['Details', 'Adjust', 'Transfer', 'Edit', 'Scan Again']);
  await press(tariq, 'Adjust');
  await sees(tariq, 'Current Total Stock: 12');
  expect(await tariq.locator('video').count()).toBe(0);

  // The label is used twice: the first press chooses the direction, and the later ones submit the
  // form.
  await press(tariq, 'Remove Stock');
  await press(tariq, 'Damaged/Expired');
  // A barcode of 13 digits is what a scanner would leave in the wrong field, and it must not pass
  // as a quantity.
  await typeInto(tariq.getByLabel('Quantity', { exact: true }), CHAIR.barcode);
  await press(tariq, 'Remove Stock');
  await told(tariq, 'Please enter a valid quantity');
  await typeInto(tariq.getByLabel('Quantity', { exact: true }), '13');
  await press(tariq, 'Remove Stock');
  await told(tariq, 'Adjustment would result in negative stock');
  await typeInto(tariq.getByLabel('Quantity', { exact: true }), '2');
  // The first press is booked although its answer is lost. The second must report success without
  // taking two more, which shows in a single journal entry here and in "10 in stock" further down,
  // where 8 would mean a double removal.
  const gap = await cutNetwork(tariq, 'before its answer arrives', isWriting);
  await press(tariq, 'Remove Stock');
  await told(tariq, 'No Answer');
  gap.restore();
  await press(tariq, 'Remove Stock');
  await told(tariq, 'Stock removed successfully!');
  expect(await sql("select description from transactions where transaction_number like 'ADJ-JE-%'")).toEqual([
    { description: 'Inventory adjustment (damage): Damaged/Expired' },
  ]);

  await press(tariq, 'Close scanner');
  // The last of the vendors, so their sheet must scroll.
  await press(tariq, 'Vendor', 'Saigon Outdoor Living', 'Clear');
  await press(tariq, 'Search products');
  await typeInto(tariq.getByLabel('Search products, vendors...'), CHAIR.barcode);
  await press(tariq, new RegExp(CHAIR.name));
  await sees(tariq, '10 in stock');
  await press(tariq, 'Transfer');
  await press(tariq, 'Jebel Ali Warehouse, 10 units');
  await press(tariq, 'Al Quoz Showroom');
  await press(tariq, 'All');
  // A colleague takes one meanwhile.
  await stockMain(productId, 9);
  const transfer = async (outcome: string) => {
    await press(tariq, 'Transfer Stock');
    await told(tariq, 'Confirm Transfer', 'Transfer');
    await told(tariq, outcome);
  };
  // The form still asks for all 10 units while only 9 are left, so the transfer fails. The source
  // then reads 9 units, and All has to be pressed again to take the new figure.
  await transfer('Failed to transfer stock');
  await press(tariq, 'Jebel Ali Warehouse, 9 units', 'All');
  // Again the first attempt goes through unheard and the repeat reports success. In the end the
  // source holds 0 and the other warehouse 9, so the move was made once.
  const unheard = await cutNetwork(tariq, 'before its answer arrives', isWriting);
  await transfer('No Answer');
  unheard.restore();
  await transfer('Stock transferred successfully');
  expect(await shelves(productId)).toEqual([0, 9]);
});

test('a warehouse that was made unseen is not made twice, also from a sheet that is opened anew', async () => {
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'StockAdjustment');
  const create = async (outcome: string) => {
    await typeInto(tariq.getByLabel('Warehouse Name *'), 'Yard North');
    await press(tariq, 'Create Warehouse');
    await told(tariq, outcome);
  };
  await press(tariq, /^Warehouse: /);
  await press(tariq, 'Create New Warehouse');
  const gap = await cutNetwork(tariq, 'before its answer arrives', isWriting);
  await create('No Answer');
  gap.restore();
  // Closing the sheet throws away what was typed, so the app must know the earlier attempt by
  // other means than the open form. The new warehouse is then selected, and only one row with its
  // name exists.
  await press(tariq, 'Close', /^Warehouse: /, 'Create New Warehouse');
  await create('Success');
  await button(tariq, 'Warehouse: Yard North').waitFor();
  expect(await sql("select name from warehouses where name like 'Yard%'")).toEqual([{ name: 'Yard North' }]);

  await openRoute(tariq, 'StockTransfer', { productId });
  await sees(tariq, 'Source Warehouse');
  await openRoute(tariq, 'Inbox');
  // The cut names no request, and the user comes back to a screen that was open before. The lost
  // connection must be reported once, not by several messages side by side.
  await cutNetwork(tariq);
  await tariq.goBack();
  await sees(tariq, /^No connection/);
  expect(await tariq.getByText(/^No connection/).count()).toBe(1);
});

test("the browser's history stays with a receipt through two backs at once", async () => {
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'Receiving');
  await press(tariq, /Resume/);
  await press(tariq, /^Receive all/);
  await press(tariq, 'VERIFY ITEMS');
  // Both steps are started in one script, so the second does not wait for the screen to settle
  // after the first. The user must land on the list of receipts, and the address must agree with
  // what is shown.
  await tariq.evaluate('history.back(); history.back()');
  await button(tariq, 'CONTINUE TO EVIDENCE').waitFor({ state: 'detached' });
  await tariq.waitForURL('**/ReceiveGoods');
  expect(await tariq.getByText('Receive Goods').isVisible()).toBe(true);

  // The browser breaks off what is being read meanwhile: the queue, since the receipt was inspected.
  await openRoute(tariq, 'QualityInspection');
  await press(tariq, /GRN-.*Pending/, 'Complete Inspection');
  await sees(tariq, /^Passed/);
  // Each read of receipts is held for 500 milliseconds, so that it is still under way when the two
  // steps back are taken. A read broken off in this way must not be shown as a lost connection.
  await tariq.route('**/goods_receipts?*', (route) => setTimeout(() => route.fallback(), 500));
  const read = tariq.waitForResponse(/goods_receipts\?/);
  await tariq.evaluate('history.back(); history.back()');
  await read;
  await sees(tariq, /receipts awaiting QA/);
  expect(await tariq.getByText(/No connection/).count()).toBe(0);
});

test('after a lost answer the inspector presses again on the same line, and passes no other unseen', async () => {
  const inspected = async () =>
    (await sql('select id from goods_receipt_items where inspected_at is not null')).length;
  // The demo data may already hold inspected lines, so the test compares with the count at the
  // start.
  const before = await inspected();
  const tariq = await openApp('tariq');
  await openRoute(tariq, 'QualityInspection');
  await press(tariq, /GRN-.*Pending/);
  const gap = await cutNetwork(tariq, 'before its answer arrives', isWriting);
  await press(tariq, 'Complete Inspection');
  await told(tariq, 'No Answer');
  gap.restore();
  await sees(tariq, /^Passed/);
  // The wait for the second write is set up before the press. Without it the count could be read
  // before that write is done, and a second line passed by mistake would go unnoticed.
  const settled = tariq.waitForResponse(/commit_writes/);
  await press(tariq, 'Complete Inspection');
  await settled;
  expect(await inspected()).toBe(before + 1);
});

test('what an inspector has entered for a line is still there after a look at another one', async () => {
  const tariq = await openApp('tariq');
  // The test needs a receipt with at least two lines still to be inspected, so that there is
  // another line to look at. Each must have an accepted quantity above 0, or failing it would
  // change nothing.
  const [receipt] = await sql<{ id: string }>(
    `select receipt.id from goods_receipts receipt join goods_receipt_items line on goods_receipt_id = receipt.id
     where receipt.company_id = $1 and status = 'pending_qc' and qa_status = 'pending' and accepted_qty > 0
     group by 1 having count(*) > 1`,
    [company_id],
  );
  await openRoute(tariq, 'QualityInspection', { grnId: receipt?.id });
  await press(tariq, 'Fail all', 'Defective');
  // The s flag lets the dot cross line breaks, as the text of a line may be spread over several.
  const lines = tariq.getByRole('button', { name: /Received.*Pending/s });
  await lines.nth(1).click();
  // The reason disappears when the second line is in front, which shows that the entry belongs to
  // the first line alone. Back there, the question about going to 0 proves that the failure was
  // kept.
  await button(tariq, 'Defective').waitFor({ state: 'detached' });
  await lines.nth(0).click();
  await press(tariq, 'Complete Inspection');
  await told(tariq, /accepted quantity from \d+ to 0/, 'Cancel');
});
