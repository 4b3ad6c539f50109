import { surchargeText } from '@/ui/amounts/percent';
import { type Choices, type Kind, pickerRows } from './pickerRows';

const row = (name: string, columns = {}) => ({ id: name, name, ...columns });
const choices = {
  categories: [
    row('Tables'),
    row('Rugs'),
    row('Office', { parent_id: 'Tables', parent_name: 'Tables' }),
    row('Dining', { parent_id: 'Tables', parent_name: 'Tables' }),
  ],
  materials: [row('Teak'), row('Oak')],
  styles: [row('Nordic', { description: 'Pale woods' })],
  sizes: [
    row('Any'),
    row('120', { category_id: 'Office' }),
    row('160', { category_id: 'Office' }),
    row('90', { category_id: 'retired', category_name: 'Benches' }),
  ],
  suppliers: [],
} as unknown as Choices;

test.each<[Kind, string, string, string, string | null]>([
  ['category', '', '', '[Tables 2] Office Dining', null],
  ['category', 'tab', '', 'Office Dining', null],
  ['category', 'rugs', '', '', null],
  ['material', 'OAK', '', 'Oak', null],
  ['material', 'Elm', '', '', 'No results for "Elm"'],
  ['style', 'pale', '', 'Nordic', null],
  ['size', '', '', '[Other 1] Any [Office 2] 120 160 [Benches 1] 90', null],
  ['size', 'off', 'Office', '120 160', null],
  ['size', '', 'Dining', '', 'No sizes for selected category'],
  ['supplier', '', '', '', 'No suppliers found. Tap + to add one!'],
])('the %s picker, searched for "%s" in the category "%s"', (kind, search, categoryId, listed, said) => {
  const { rows, nothing } = pickerRows(kind, choices, search, categoryId);
  const names = rows.map((one) => ('heading' in one ? `[${one.heading} ${one.count}]` : one.name));
  expect([names.join(' '), nothing]).toEqual([listed, said]);
});

test('a badge tells what a material does to the cost', () => {
  expect([1.15, 0.9, 1, 0, null].map(surchargeText)).toEqual(['+15%', '-10%', null, null, null]);
});
