/*
 * Feeds rows of scroll offsets through `followScroll` and compares whether the bar is hidden after
 * each one.
 */
import { followScroll, restingTrack, type ScrollTrack } from './scrollHide';

const scroll = (start: ScrollTrack, offsets: number[], contentHeight = 2000) =>
  offsets.map((offset) => {
    // Each result is the next start, so travel adds up over the row.
    start = followScroll(start, { offset, contentHeight, visibleHeight: 700 });
    return start.hidden;
  });

const shownAt = (offset: number): ScrollTrack => ({ offset, hidden: false, travel: 0 });
const hiddenAt = (offset: number): ScrollTrack => ({ offset, hidden: true, travel: 0 });

// In the first row the travel grows 2, 6, 9, and 9 is more than 8, so the bar hides and the count
// restarts at 0. Upwards it runs -2, -7, -9, which shows it again.
test.each([
  [
    'hides after more than 8 points down, shows after as many up',
    shownAt(18),
    [20, 24, 27, 25, 20, 18],
    [false, false, true, true, true, false],
  ],
  ['one jump of 12 hides at once', shownAt(15), [27], [true]],
  ['one of 8 does not', shownAt(15), [23], [false]],
  ['the top shows whatever the travel', hiddenAt(12), [10], [false]],
  ['a turn begins the count anew', shownAt(300), [200, 206, 210], [false, false, true]],
  [
    'the first event of another list counts for nothing',
    { offset: null, hidden: false, travel: 0 },
    [900, 908, 909],
    [false, false, true],
  ],
] as [string, ScrollTrack, number[], boolean[]][])('%s', (_, start, offsets, hidden) => {
  expect(scroll(start, offsets)).toEqual(hidden);
});

// 799 less the visible 700 leaves 99 to scroll, just under the limit of 100.
test('content that hardly scrolls keeps the bar', () => {
  expect(scroll(restingTrack, [20, 60, 90], 799)).toEqual([false, false, false]);
  expect(scroll(hiddenAt(90), [91], 799)).toEqual([false]);
});
