/** Tax codes for furniture and what goes with it: chapters, and the headings under them. */
const CHAPTERS: [
  chapter: string,
  name: string,
  headings: [code: string, description: string, rate: number][],
][] = [
  ['44', 'Wood and articles of wood', [['4414', 'Wooden frames for paintings, photographs and mirrors', 12]]],
  [
    '57',
    'Carpets and other textile floor coverings',
    [
      ['5701', 'Carpets, knotted', 12],
      ['5703', 'Carpets, tufted', 12],
    ],
  ],
  [
    '63',
    'Other made-up textile articles',
    [['6304', 'Furnishing articles: cushion covers, throws, bedspreads', 12]],
  ],
  ['69', 'Ceramic products', [['6913', 'Statuettes, vases and other ornamental ceramic articles', 12]]],
  ['70', 'Glass and glassware', [['7009', 'Glass mirrors, framed or not', 18]]],
  ['91', 'Clocks and watches', [['9105', 'Wall clocks and other clocks', 18]]],
  [
    '94',
    'Furniture, bedding and lighting',
    [
      ['9401', 'Seats and parts of seats', 18],
      ['940161', 'Upholstered seats with wooden frames', 18],
      ['9403', 'Other furniture and parts of it', 18],
      ['940350', 'Wooden furniture for the bedroom', 18],
      ['940360', 'Other wooden furniture', 18],
      ['9404', 'Mattresses and mattress supports', 18],
      ['9405', 'Lamps and lighting fittings', 18],
    ],
  ],
];

export const TAX_CODES = CHAPTERS.flatMap(([chapter, chapter_name, headings]) => [
  { code: chapter, description: chapter_name, chapter, chapter_name, gst_rate: null, unit: null, level: 1 },
  ...headings.map(([code, description, gst_rate]) => ({
    code,
    description,
    chapter,
    chapter_name,
    gst_rate,
    unit: 'PCS',
    level: code.length / 2,
  })),
]);
