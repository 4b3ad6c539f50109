/** What the showrooms sell, by category and type, with prices in AED. */
interface ProductType {
  /**
   * Has to equal the name of an entry in CATEGORIES, since the parent id and the icon of the
   * subcategory are both found by it.
   */
  category: string;
  /** The subcategory. */
  name: string;
  /** What one piece is called. */
  piece: string;
  /**
   * The range in AED from which a product's price is drawn. Companies with another currency
   * multiply the drawn price afterwards, so these figures stay the same for them.
   */
  price: [low: number, high: number];
  /**
   * Names from MATERIALS, spelt exactly the same: the material's id and the finishes that suit it
   * are both derived from the name.
   */
  materials: string[];
  /**
   * One of these is drawn for each product of the type. Without the field, the type gets no size
   * rows and its products have a null size_id.
   */
  sizes?: string[];
  /**
   * Used for the subcategory's default and for its products. It need not repeat the parent's code:
   * sofas have 940161 here and 9401 in their category.
   */
  hsn: string;
  /**
   * Ends up as is_customizable on the product; left out, it counts as false.
   */
  madeToOrder?: boolean;
}

/**
 * The upper level of the product tree; the entries of TYPES hang below it.
 */
interface Category {
  /**
   * Ids are made from this name, under the same kind as the names of the types. A type must
   * therefore not share its name with a category, or the two rows would get one id.
   */
  name: string;
  /**
   * Passed on to the subcategories, which have no icon of their own.
   */
  icon: string;
  hsn: string;
  /**
   * Group names as they stand in MATERIALS. They go into the category's row; the demo products
   * take their materials from TYPES instead.
   */
  materialGroups: string[];
  /**
   * Group names from FINISHES, stored with the category in the same way. Which finish a demo
   * product gets depends on its material, not on this list.
   */
  finishGroups: string[];
}

/**
 * The order is the sort order, from Sofas at 1 to Accessories at 10.
 */
export const CATEGORIES: Category[] = [
  {
    name: 'Sofas',
    icon: 'sofa',
    hsn: '9401',
    materialGroups: ['Fabric', 'Leather'],
    finishGroups: ['Upholstery', 'Wood'],
  },
  {
    name: 'Armchairs',
    icon: 'sofa',
    hsn: '9401',
    materialGroups: ['Fabric', 'Leather'],
    finishGroups: ['Upholstery', 'Wood'],
  },
  {
    name: 'Bedroom',
    icon: 'bed',
    hsn: '9403',
    materialGroups: ['Wood', 'Fabric'],
    finishGroups: ['Wood', 'Lacquer', 'Upholstery'],
  },
  {
    name: 'Dining',
    icon: 'utensils',
    hsn: '9403',
    materialGroups: ['Wood', 'Stone', 'Glass'],
    finishGroups: ['Wood', 'Stone'],
  },
  {
    name: 'Living Room',
    icon: 'table',
    hsn: '9403',
    materialGroups: ['Wood', 'Metal', 'Stone', 'Glass'],
    finishGroups: ['Wood', 'Lacquer', 'Metal'],
  },
  {
    name: 'Home Office',
    icon: 'briefcase',
    hsn: '9403',
    materialGroups: ['Wood', 'Metal'],
    finishGroups: ['Wood', 'Metal'],
  },
  {
    name: 'Outdoor',
    icon: 'tree',
    hsn: '9403',
    materialGroups: ['Wood', 'Metal', 'Woven'],
    finishGroups: ['Metal', 'Wood'],
  },
  {
    name: 'Lighting',
    icon: 'moon',
    hsn: '9405',
    materialGroups: ['Metal', 'Glass', 'Fabric'],
    finishGroups: ['Metal'],
  },
  {
    name: 'Rugs',
    icon: 'layers',
    hsn: '5703',
    materialGroups: ['Woven'],
    finishGroups: ['Upholstery'],
  },
  {
    name: 'Accessories',
    icon: 'star',
    hsn: '6913',
    materialGroups: ['Glass', 'Metal', 'Fabric'],
    finishGroups: ['Metal', 'Upholstery'],
  },
];

/**
 * Fabrics and leather, which are paired with the upholstery finishes, such as Sand or Sage.
 */
const SOFT = ['Linen blend', 'Bouclé', 'Velvet', 'Full-grain leather'];
/**
 * Each of these belongs to the Wood group, so a piece made of one can get a wood or a lacquer
 * finish.
 */
const SOLID = ['Solid oak', 'Walnut veneer', 'Acacia', 'Ash'];

/**
 * Keeps the rows below short: the usual facts go by position, and sizes or madeToOrder go in the
 * last argument. That one is spread last, so it would also override a positional value.
 */
const type = (
  category: string,
  name: string,
  piece: string,
  price: [number, number],
  materials: string[],
  hsn: string,
  rest: Partial<ProductType> = {},
): ProductType => ({ category, name, piece, price, materials, hsn, ...rest });

/**
 * The order matters beyond sorting, because products are dealt out by walking this list again and
 * again. Product 1 is a 2-Seater Sofa, and with 36 types product 37 is the next one. A type put in
 * the middle gives later product numbers, and so their ids, to other pieces; the kits also take
 * the first piece that fits.
 */
export const TYPES: ProductType[] = [
  type('Sofas', '2-Seater Sofas', '2-Seater Sofa', [2400, 7800], SOFT, '940161', { madeToOrder: true }),
  type('Sofas', '3-Seater Sofas', '3-Seater Sofa', [3200, 11500], SOFT, '940161', { madeToOrder: true }),
  type('Sofas', 'Corner Sofas', 'Corner Sofa', [5900, 19500], SOFT, '940161', { madeToOrder: true }),
  type('Sofas', 'Sofa Beds', 'Sofa Bed', [2900, 6900], ['Linen blend', 'Velvet'], '940161'),
  type('Armchairs', 'Lounge Chairs', 'Lounge Chair', [1250, 4800], SOFT, '940161'),
  type('Armchairs', 'Recliners', 'Recliner', [2600, 7400], ['Full-grain leather', 'Linen blend'], '940161'),
  type('Bedroom', 'Beds', 'Bed', [2800, 12800], [...SOLID, 'Velvet'], '940350', {
    sizes: ['Queen', 'King', 'Super king'],
    madeToOrder: true,
  }),
  type('Bedroom', 'Mattresses', 'Mattress', [1400, 8900], ['Natural latex'], '9404', {
    sizes: ['Queen', 'King', 'Super king'],
  }),
  type('Bedroom', 'Bedside Tables', 'Bedside Table', [450, 1900], SOLID, '940350'),
  type('Bedroom', 'Wardrobes', 'Wardrobe', [3900, 16500], SOLID, '940350', { madeToOrder: true }),
  type('Bedroom', 'Dressers', 'Dresser', [1900, 6200], SOLID, '940350'),
  type('Dining', 'Dining Tables', 'Dining Table', [2500, 14500], [...SOLID, 'Carrara marble'], '940360', {
    sizes: ['4 seats', '6 seats', '8 seats'],
    madeToOrder: true,
  }),
  type('Dining', 'Dining Chairs', 'Dining Chair', [380, 1650], ['Solid oak', 'Velvet', 'Rattan'], '940161'),
  type('Dining', 'Bar Stools', 'Bar Stool', [420, 1450], ['Powder-coated steel', 'Solid oak'], '940161'),
  type('Dining', 'Sideboards', 'Sideboard', [2600, 8900], SOLID, '940360'),
  type('Living Room', 'Coffee Tables', 'Coffee Table', [850, 5600], [...SOLID, 'Carrara marble'], '940360'),
  type(
    'Living Room',
    'Side Tables',
    'Side Table',
    [290, 1900],
    ['Brass', 'Solid oak', 'Tempered glass'],
    '940360',
  ),
  type('Living Room', 'TV Units', 'TV Unit', [1600, 7200], SOLID, '940360'),
  type('Living Room', 'Bookcases', 'Bookcase', [1200, 6400], SOLID, '940360'),
  type('Living Room', 'Consoles', 'Console Table', [1100, 4900], ['Brass', 'Walnut veneer'], '940360'),
  type('Home Office', 'Desks', 'Desk', [1100, 6800], SOLID, '940360'),
  type(
    'Home Office',
    'Desk Chairs',
    'Desk Chair',
    [650, 3400],
    ['Full-grain leather', 'Linen blend'],
    '9401',
  ),
  type('Outdoor', 'Outdoor Sofas', 'Outdoor Sofa', [2900, 13500], ['Teak', 'Rope weave'], '9401'),
  type('Outdoor', 'Sun Loungers', 'Sun Lounger', [950, 3900], ['Teak', 'Powder-coated steel'], '9401'),
  type('Outdoor', 'Outdoor Dining', 'Outdoor Dining Table', [2200, 9800], ['Teak'], '940360', {
    sizes: ['4 seats', '6 seats', '8 seats'],
  }),
  type('Lighting', 'Pendants', 'Pendant Light', [320, 4200], ['Brass', 'Hand-blown glass', 'Rattan'], '9405'),
  type('Lighting', 'Floor Lamps', 'Floor Lamp', [390, 2600], ['Brass', 'Powder-coated steel'], '9405'),
  type('Lighting', 'Table Lamps', 'Table Lamp', [180, 1400], ['Ceramic', 'Brass'], '9405'),
  type('Rugs', 'Wool Rugs', 'Wool Rug', [900, 9500], ['New Zealand wool'], '5701', {
    sizes: ['160 × 230 cm', '200 × 300 cm', '250 × 350 cm'],
  }),
  type('Rugs', 'Outdoor Rugs', 'Outdoor Rug', [250, 1800], ['Rope weave'], '5703', {
    sizes: ['160 × 230 cm', '200 × 300 cm'],
  }),
  type('Accessories', 'Mirrors', 'Mirror', [290, 2800], ['Brass', 'Solid oak'], '7009'),
  type('Accessories', 'Vases', 'Vase', [65, 690], ['Ceramic', 'Hand-blown glass'], '6913'),
  type('Accessories', 'Cushions', 'Cushion', [55, 320], ['Linen blend', 'Velvet', 'Bouclé'], '6304'),
  type('Accessories', 'Throws', 'Throw', [120, 780], ['New Zealand wool', 'Linen blend'], '6304'),
  type('Accessories', 'Wall Art', 'Framed Print', [150, 1900], ['Solid oak'], '4414'),
  type('Accessories', 'Clocks', 'Wall Clock', [140, 950], ['Walnut veneer', 'Brass'], '9105'),
];

/**
 * Twenty names, combined with a piece to name a product. A type moves on by one name per round, so
 * its product names stay distinct for up to twenty rounds; the 320 products of oasis take nine.
 */
export const COLLECTIONS = [
  'Marlow',
  'Sidra',
  'Haven',
  'Alba',
  'Juno',
  'Lior',
  'Tamarind',
  'Nordvik',
  'Cala',
  'Ember',
  'Rimal',
  'Orla',
  'Saffa',
  'Bexley',
  'Mistral',
  'Zayn',
  'Fjord',
  'Olea',
  'Sorrel',
  'Kasbah',
];

/** Each with its group and what it adds to the cost of a piece made to order. */
export const MATERIALS: [name: string, group: string, factor: number][] = [
  ['Linen blend', 'Fabric', 1],
  ['Bouclé', 'Fabric', 1.15],
  ['Velvet', 'Fabric', 1.1],
  ['Full-grain leather', 'Leather', 1.6],
  ['Solid oak', 'Wood', 1.2],
  ['Walnut veneer', 'Wood', 1.3],
  ['Acacia', 'Wood', 1],
  ['Ash', 'Wood', 1.1],
  ['Teak', 'Wood', 1.45],
  ['Carrara marble', 'Stone', 1.7],
  ['Tempered glass', 'Glass', 1.05],
  ['Hand-blown glass', 'Glass', 1.35],
  ['Ceramic', 'Stone', 1],
  ['Brass', 'Metal', 1.25],
  ['Powder-coated steel', 'Metal', 1],
  ['Rattan', 'Woven', 1.05],
  ['Rope weave', 'Woven', 1.1],
  ['New Zealand wool', 'Woven', 1.3],
  ['Natural latex', 'Filling', 1.2],
];

/**
 * Laid out like MATERIALS, so that one helper can write both tables. The factor is stored as
 * cost_modifier and plays no part in the demo products' prices. A new name also wants a colour in
 * COLORS, or its pictures come out in the fallback colour.
 */
export const FINISHES: [name: string, group: string, factor: number][] = [
  ['Natural oil', 'Wood', 1],
  ['Smoked', 'Wood', 1.05],
  ['Whitewashed', 'Wood', 1.05],
  ['Matt lacquer', 'Lacquer', 1.1],
  ['High gloss', 'Lacquer', 1.2],
  ['Brushed brass', 'Metal', 1.15],
  ['Matt black', 'Metal', 1],
  ['Honed', 'Stone', 1],
  ['Polished', 'Stone', 1.08],
  ['Sand', 'Upholstery', 1],
  ['Sage', 'Upholstery', 1],
  ['Charcoal', 'Upholstery', 1],
  ['Terracotta', 'Upholstery', 1],
];

/**
 * Drawn for a product from the whole list, whatever its type.
 */
export const STYLES = [
  'Contemporary',
  'Scandinavian',
  'Modern Arabic',
  'Mid-century',
  'Coastal',
  'Industrial',
];

/** In AED; the last one has no upper end. */
export const PRICE_TIERS: [name: string, from: number, to: number | null][] = [
  ['Everyday', 0, 999],
  ['Comfort', 1000, 4999],
  ['Premium', 5000, 11999],
  ['Signature', 12000, null],
];
