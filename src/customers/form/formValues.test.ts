import type { AddressSelection } from '../address/addressParts';
import { columnsOf, validateForm, valuesOf, withPlace, withTypedText } from './formValues';
import { tagGroups, withCustomTag } from './tagGroups';

const lina = valuesOf({ name: 'Lina' }, { currency: '' });

test.each([
  [
    { email: ' Lina@Mail.example ', notes: '  ' },
    { email: 'lina@mail.example', notes: null, currency: 'AED', country: 'UAE' },
  ],
  [
    { credit_limit: '1,500.25', payment_terms_days: '45' },
    { credit_limit: 1500.25, payment_terms_days: 45 },
  ],
  [
    { credit_limit: '', payment_terms_days: '' },
    { credit_limit: 0, payment_terms_days: 30 },
  ],
  [{ payment_terms_days: '0' }, { payment_terms_days: 0 }],
])('%j is saved as %j', (values, columns) => {
  expect(validateForm({ ...lina, ...values })).toBeNull();
  expect(columnsOf({ ...lina, ...values })).toMatchObject(columns);
});

test.each([
  [{ name: '  ' }, 'Required Field'],
  [{ email: 'lina.mail' }, 'Invalid Email'],
  [{ credit_limit: '5k' }, 'Invalid Number'],
  [{ credit_limit: '-5' }, 'Invalid Number'],
  [{ payment_terms_days: '-5' }, 'Invalid Number'],
  [{ payment_terms_days: '4.5' }, 'Invalid Number'],
])('%j is refused', (values, title) => expect(validateForm({ ...lina, ...values })?.[0]).toBe(title));

const place: AddressSelection = {
  address: '',
  formattedAddress: 'Marina Gate, Dubai',
  city: 'Dubai',
  state: '',
  postalCode: '',
  country: '',
  countryCode: '',
  area: '',
  placeId: '',
  latitude: 25,
  longitude: 55,
};

test.each([
  ['address', 'Flat 4, Marina Gate', true],
  ['floor', '12', true],
  ['address', 'Palm Tower', false],
  ['address', 'Marina Gates', false],
  ['city', 'Sharjah', false],
] as const)('typing the %s "%s" keeps the delivery point: %s', (name, text, kept) => {
  const picked = withPlace(lina, place);
  const reopened = valuesOf(columnsOf(picked), { currency: '' });
  for (const values of [picked, reopened]) {
    expect(columnsOf(withTypedText(values, name, text))).toMatchObject(
      kept
        ? { latitude: 25, longitude: 55, formatted_address: 'Marina Gate, Dubai' }
        : { latitude: null, longitude: null, formatted_address: null },
    );
    // Typed over letter by letter, the same text is no other place.
    const emptied = withTypedText(values, name, '');
    expect(columnsOf(withTypedText(emptied, name, values[name]))).toMatchObject({ latitude: 25 });
  }
});

test('who has moved leaves the old floor behind, and what was typed stays, also when another street is picked', () => {
  const flat = { address: 'Palm Jumeirah', floor: 'Floor 33', address_line2: 'Frond M' };
  const opened = valuesOf(flat, { currency: '' });
  const moved = withPlace(opened, place, flat);
  expect(moved).toMatchObject({ floor: '', address_line2: '' });
  const next = { ...place, formattedAddress: 'Coral Tower, Dubai' };
  expect(withPlace({ ...moved, floor: '12' }, next, flat)).toMatchObject({ floor: '12' });
  for (const address of ['', 'Marina Gate, Flat 4'])
    expect(withPlace({ ...opened, address }, place, flat)).toMatchObject({ floor: 'Floor 33' });
});

test.each([
  ['Villa 3', 'Villa 3, Palm Street, Dubai', 'Floor 1'],
  ['villa 3', 'Villa 3, Palm Street, Dubai', 'Floor 1'],
  ['Villa 3', 'Villa 33, Palm Street, Dubai', ''],
  ['Palm Jumeirah', 'Villa 3, Palm Street, Palm Jumeirah', ''],
])(
  'whoever lived at "%s" and is looked up at "%s" has the floor "%s"',
  (address, formattedAddress, floor) => {
    const stored = { address, floor: 'Floor 1' };
    const house = { ...place, address: 'Palm Street', formattedAddress };
    expect(withPlace(valuesOf(stored, { currency: '' }), house, stored)).toMatchObject({ floor });
  },
);

test('known tag categories come first, and a custom tag is added once', () => {
  const offered = ['season', null, 'intent'].map((category) => ({
    name: 'Hotel',
    category,
    color: null,
    icon: null,
  }));
  expect(tagGroups(offered).map(({ heading }) => heading)).toEqual([
    'Visit / Inquiry Intent',
    'General',
    'season',
  ]);
  const typed = [' Villa ', 'VILLA', ' ', 'hotel'];
  expect(typed.reduce<string[]>((tags, text) => withCustomTag(tags, text, offered), [])).toEqual([
    'villa',
    'Hotel',
  ]);
});
