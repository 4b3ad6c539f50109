import { findSupplierByName } from './findSupplierByName';

const suppliers = [
  'Al Reef Upholstery',
  'Al Noor Glass',
  'G.K. Timber Traders Pvt. Ltd.',
  'Gulf Joinery & Interiors',
  'Sandy Textiles',
].map((name) => ({ name }));

test.each([
  ['AL-REEF UPHOLSTERY (L.L.C.)', 'Al Reef Upholstery'],
  ['Al Noor Glass Co.L.L.C', 'Al Noor Glass'],
  ['G K Timber Traders Pvt.Ltd', 'G.K. Timber Traders Pvt. Ltd.'],
  ['Al Noor Glass W.L.L.', 'Al Noor Glass'],
  ['Al Noor Plumbing LLC', undefined],
  ['S&Y Textiles', undefined],
  ['Al Noor Glass Coco', undefined],
  ['Gulf Timber', 'Gulf Joinery & Interiors'],
  ['', undefined],
])('an invoice of "%s" is from %s', (name, found) => {
  expect(findSupplierByName(name, suppliers)?.name).toBe(found);
});
