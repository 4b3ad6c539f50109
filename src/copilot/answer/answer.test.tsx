/*
 * Tests that an answer made of unchecked blocks draws what it can and survives the rest. `BLOCKS`
 * holds a good example of each type. `spoiled` derives broken copies from an example, and these
 * are rendered together with one good block that must still appear.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { looseTexts } from '@/everyRoute/looseTexts';
import { StructuredAnswer } from './StructuredAnswer';

jest.mock('@expo/vector-icons/Ionicons', () => 'Icon');
jest.mock('@/app/backend/client', () => ({}));

/**
 * Silences the warnings and records them for the first test.
 */
const warn = jest.spyOn(console, 'warn').mockImplementation(() => {});
const [onAsk, onNavigate] = [jest.fn(), jest.fn()];
const answer = (blocks: unknown[]) => (
  <StructuredAnswer structured={{ blocks }} onAsk={onAsk} onNavigate={onNavigate} />
);

/**
 * Some values are numbers on purpose of the number test below: the 0 would vanish under a plain
 * truth check, and 42 stands in a table cell.
 */
const BLOCKS = [
  {
    type: 'metrics',
    items: [
      {
        label: 'Sales',
        value: 0,
        delta: { direction: 'up', good: true, value: 5 },
        source: 's',
        claimId: 'c',
      },
    ],
  },
  {
    type: 'table',
    title: 'T',
    columns: [{ key: 'a', label: 'A' }],
    rows: [{ a: 42 }],
    signals: ['red'],
    source: 's',
    truncated: { shown: 1, total: 9 },
  },
  { type: 'limits', kind: 'capability', message: 'm', alternative: 'a' },
  { type: 'assumptions', items: [{ label: 'l', value: 'v', source: 'model' }] },
  {
    type: 'actions',
    items: [
      { label: 'l', prompt: 'p' },
      { label: 'o', deepLink: 'Leads' },
    ],
  },
  { type: 'investigation', title: 't', status: 'open', openedBy: 'Sara', assignedTo: 'Omar' },
];

/**
 * 'constructor' is found on any plain object used as a lookup table, and turning `{ toString: 1 }`
 * into a string throws.
 */
const JUNK = [undefined, null, 0, '', 'constructor', true, [], [null, [1]], { toString: 1 }];

/** The value with each of its parts, at any depth, replaced by each piece of junk in turn. */
function spoiled(value: unknown): unknown[] {
  // A simple value has no parts, so it gives just the 9 pieces of junk. An object gives those and
  // the copies for each part: `{ a: 42 }` makes 9 + 9 = 18.
  if (!value || typeof value !== 'object') return JUNK;
  // The copy is shallow and leaves the original as it was. An array is copied into an array, so
  // that only the replaced part is wrong.
  const copyWith = (key: string, part: unknown) =>
    Object.assign(Array.isArray(value) ? [] : {}, value, { [key]: part });
  return [
    ...JUNK,
    ...Object.entries(value).flatMap(([key, part]) => spoiled(part).map((bad) => copyWith(key, bad))),
  ];
}

test('blocks outside the vocabulary draw nothing, and each type is warned about once', () => {
  // 'chart' comes twice to show that it is warned about once, and 'toString' is a name that plain
  // objects inherit.
  render(answer([{ type: 'chart' }, { type: 'toString' }, { type: 'chart' }]));
  expect(screen.toJSON()).toBeNull();
  expect(warn.mock.calls.flat()).toEqual(
    ['chart', 'toString'].map(
      (type) => `[copilot] answer block type "${type}" is not in RENDER_VOCABULARY — not rendered`,
    ),
  );
});

test.each(BLOCKS)('a $type block of any shape leaves the answer standing', (block) => {
  // All broken copies share one answer, so a single one that throws fails the test for its type.
  render(answer([...spoiled(block), { type: 'limits', message: 'Still here' }]));
  screen.getByText('Still here');
  expect(looseTexts(screen.toJSON())).toEqual([]);
});

test('numbers are drawn as text', () => {
  render(answer(BLOCKS));
  for (const text of ['0', '42', 'showing 1 of 9', 'Opened by Sara · Assigned to Omar'])
    screen.getByText(text);
});

test('an action is offered only where it leads to a screen that has its record', () => {
  const poId = '00000000-0000-4000-8000-000000000000';
  // Only the first link brings a record's id along. 'InvoiceDetail' comes without one, and
  // 'Nowhere' is no screen.
  const links = [`/purchasing/orders/${poId}`, 'InvoiceDetail', 'Nowhere'];
  const items = [
    { label: 'Ask', prompt: 'Why?', deepLink: 'Leads' },
    ...links.map((deepLink) => ({ label: 'Go', deepLink })),
  ];
  render(answer([{ type: 'actions', items }]));
  for (const chip of screen.getAllByRole('button')) fireEvent.press(chip);
  // 'Ask' has a link as well, but its prompt wins, so it asks and doesn't navigate. The order's
  // path becomes a route with the id as its parameter.
  expect([onAsk.mock.calls, onNavigate.mock.calls]).toEqual([[['Why?']], [['PODetail', { poId }]]]);
});
