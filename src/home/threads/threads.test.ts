/*
 * Checks the pure helpers behind threads and the feed: reading loose numbers, choosing routes and
 * journeys, wording counts, repairing answers and working out places in a deck. The cases lean on
 * malformed or borderline input, and each test calls the functions directly, with no rendering and
 * no requests.
 */
import { numberOf } from '@/app/backend/looseValues';
import { hashOf } from '@/ui/hashOf';
import { documentMeta, statText } from '../feed/feedJourney';
import { deckPosition, seekChapter } from './deckPosition';
import { activityLabel, chapterCounts, splitThreadStory, threadStoryRoute } from './journeys';
import { normalizeChapters, normalizeOverview, normalizeStories } from './normalisers';
import { splitFacts } from './storyTexts';
import type { JourneyThread } from './threadRecords';

test('a number may come as text, and what is none is absent', () => {
  // The last six entries are all absent, among them hexadecimal text, a thousands comma and
  // `true`.
  expect([' 12.50 ', '-1e3', 0, '', '0x10', '1,500', true, null, Number.NaN].map(numberOf)).toEqual([
    12.5,
    -1000,
    0,
    ...Array(6).fill(null),
  ]);
  // The third case has an unreadable amount, so its trimmed value is shown instead.
  expect(
    [{ amount: '12.5' }, { amount: 0 }, { amount: 'n/a', value: ' 3 ' }].map((stat) =>
      statText({ label: '', ...stat }),
    ),
  ).toEqual(['AED\u00A012.50', 'AED\u00A00.00', '3']);
  // The item count of "1" takes the singular, and a balance of "0" adds nothing to the line.
  expect(
    documentMeta(
      { doc_id: '', doc_kind: 'invoice', state: '', item_count: '1', amount: '5', balance: '0' },
      'customer',
    ),
  ).toBe('Invoice · 1 item · AED\u00A05.00');
  // The empty amount neither makes a headline nor leaves a value, so "None" vanishes altogether.
  expect(
    splitFacts([
      { label: 'None', amount: '' },
      { label: 'Day', date: '2026-03-01' },
      { label: 'Total', amount: '7' },
    ]),
  ).toMatchObject({
    headline: { label: 'Total' },
    others: [{ label: 'Day', value: '1 Mar 2026' }],
  });
});

// The last case is the closed form of eight times "z" (122) in base 31, modulo 2^32. It gives
// 2384944384, which is above 2^31 and would turn negative as a signed number.
test('the hash behind pictures and avatars stays unsigned', () =>
  expect(['', 'abc', 'zzzzzzzz'].map(hashOf)).toEqual([
    0,
    96_354,
    Number(((122n * (31n ** 8n - 1n)) / 30n) % 2n ** 32n),
  ]));

const orders = { subject_type: 'order', label: 'Orders' };

// In order: a missing title falls back to the anchor type; a list is no overview, and an unknown
// primary gives way to the first typed section; a section needs an anchor id; an empty anchor type
// opens nothing.
test.each([
  [{ anchor_type: 'domain_sales', overview: {} }, '', { anchorType: 'domain_sales', title: 'domain_sales' }],
  [
    { anchor_type: 'customer', overview: [], sections: [{}, orders], primary_section: 'gone' },
    'c1',
    { anchorType: 'customer', anchorId: 'c1', subjectType: 'order', title: 'customer · Orders' },
  ],
  [{ anchor_type: 'customer', sections: [orders] }, '', undefined],
  [{ anchor_type: '', overview: {} }, 'c1', undefined],
])('the thread %j of "%s" opens %j', (thread, subject_id, params) =>
  expect(threadStoryRoute({ thread, subject_id })?.params).toEqual(params),
);

// With "b" as primary and at most three others, 9 - 1 - 3 leaves 5, and 5 - 1 - 3 leaves 1.
// Without any section nothing is hidden, even though the count says 3.
test.each([
  [6, '9', 'bacd', 5],
  [5, undefined, 'bacd', 1],
  [0, 3, '', 0],
])('of %d journeys counted as %p a card lists "%s" and %d more', (length, section_count, listed, more) => {
  const sections = [...'abcdef'.slice(0, length)].map((subject_type) => ({ subject_type }));
  const { primary, chapters, hidden } = splitThreadStory(
    { sections, section_count, primary_section: 'b' } as JourneyThread,
    3,
  );
  // The primary goes first, hence "bacd". `join` turns an absent one into an empty string.
  expect([[primary, ...chapters].map((section) => section?.subject_type).join(''), hidden]).toEqual([
    listed,
    more,
  ]);
});

test('counts and activities in words', () => {
  // A count without a label stands alone, with no trailing space.
  expect(
    [{ open_count: '2', doc_count: 1, docs_label: 'Invoices ' }, { doc_count: 4 }, { open_count: 0 }].map(
      chapterCounts,
    ),
  ).toEqual(['2 open · 1 invoice', '4', null]);
  // A kind of nothing but underscores and spaces counts as missing.
  expect(
    [{ doc_kind: 'purchase_order', doc_number: ' PO-12 ' }, { doc_kind: '_ ' }].map(activityLabel),
  ).toEqual(['Purchase order PO-12', 'Record']);
});

test('malformed answers come out well-formed', () => {
  // "b" lacks an offset and "c" has no stories, so only "a" is left, labelled with its type.
  expect(
    normalizeChapters([
      { subject_type: 'a', label: '', n: '3', offset: '0' },
      { subject_type: 'b', n: 1 },
      { subject_type: 'c', n: 0, offset: 0 },
      null,
    ]),
  ).toEqual([{ subject_type: 'a', label: 'a', docs_label: null, n: 3, offset: 0 }]);
  expect(
    normalizeOverview({
      figures: [
        { label: '', amount: '12.50', journeys: ['a', 1] },
        { label: 'b', amount: ' ' },
      ],
      overdue: '2',
    }),
  ).toMatchObject({
    figures: [{ label: '', currency: '', amount: 12.5, journeys: ['a'] }],
    counts: [],
    overdue: 2,
  });
  // Entries that aren't objects disappear, but a section that isn't one becomes an empty section.
  expect(normalizeStories([null, 1, { sections: ['x'], facts: 'x', social: {} }])).toEqual([
    {
      facts: [],
      stages: [],
      items: [],
      timeline: [],
      sections: [{ rows: [] }],
      social: { follower_names: [] },
    },
  ]);
});

test('places in a deck', () => {
  // 13.7 is cut to 13, the second place on the second page; -4 becomes 0; a page size of 0 is
  // taken as 1.
  expect([seekChapter('13.7', 12), seekChapter(-4, 12), seekChapter(5, 0)]).toEqual([
    { page: 1, idx: 1 },
    { page: 0, idx: 0 },
    { page: 5, idx: 0 },
  ]);
  // The overview is slide 1, so the first story is 2 of 31.
  expect(deckPosition({ hasOverview: true, onOverview: false, absoluteIdx: 0, total: '30' })).toEqual({
    position: 2,
    count: 31,
  });
  // Index 40 would be position 41 and is held at the count.
  expect(deckPosition({ hasOverview: false, onOverview: false, absoluteIdx: 40, total: 30 })).toEqual({
    position: 30,
    count: 30,
  });
});
