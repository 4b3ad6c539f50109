import { PixelRatio } from 'react-native';
import { columnWidth, parseInline, parseMarkdown } from './markdown';

const letterSize = jest.spyOn(PixelRatio, 'getFontScale').mockReturnValue(1);

test.each([
  [
    'a **b `c`** __d__',
    [{ text: 'a ' }, { text: 'b `c`', bold: true }, { text: ' ' }, { text: 'd', bold: true }],
  ],
  [
    '`*a*`* b *',
    [
      { text: '*a*', code: true },
      { text: ' b ', italic: true },
    ],
  ],
  ['2 * 3 _a_ [b](c)', [{ text: '2 * 3 _a_ [b](c)' }]],
  ['165*95*85, 2 * 3 * 4, *a*', [{ text: '165*95*85, 2 * 3 * 4, ' }, { text: 'a', italic: true }]],
  ['', [{ text: '' }]],
])('the runs of %p', (line, segments) => expect(parseInline(line)).toEqual(segments));

test.each([
  [' \r', { kind: 'gap' }],
  ['## Sales', { kind: 'heading', level: 2, text: 'Sales' }],
  ['  * one', { kind: 'row', marker: '•', text: 'one' }],
  ['10) ten', { kind: 'row', marker: '10.', text: 'ten' }],
  ...['#a', ' # a', '#### a', '**a** b', '| a |'].map(
    (text) => [text, { kind: 'line', text }] as [string, object],
  ),
])('the line %p', (line, item) => expect(parseMarkdown(line)).toEqual([item]));

test('a table is fitted to its header, and ends at the first other line', () => {
  const text =
    '| A | B | C |\n| --: | :-: |\n| **seven** |\n| 1 | a \\| b | 1234567890 | lost |\n|x \\|\nafter';
  expect(parseMarkdown(text)).toEqual([
    {
      kind: 'table',
      table: {
        header: ['A', 'B', 'C'],
        align: ['right', 'center', 'left'],
        rows: [
          ['**seven**', '', ''],
          ['1', 'a | b', '1234567890'],
          ['x |', '', ''],
        ],
        widths: [56, 56, 90],
      },
    },
    { kind: 'line', text: 'after' },
  ]);
  expect(parseMarkdown('| A |\n| b |').map(({ kind }) => kind)).toEqual(['line', 'line']);
});

test("a table's numbers keep to one line when the phone enlarges its letters", () => {
  const roomFor = (size: number) => {
    letterSize.mockReturnValueOnce(size);
    return columnWidth(['1,234,567.00'.length], 0, 0, 240);
  };
  expect(roomFor(1.5) / roomFor(1)).toBeCloseTo(1.5, 1);
});
