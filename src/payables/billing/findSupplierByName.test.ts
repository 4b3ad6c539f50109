import { findSupplierByName, findSupplierForBill } from './findSupplierByName';

const suppliers = [
  'Al Reef Upholstery',
  'Al Noor Glass',
  'G.K. Timber Traders Pvt. Ltd.',
  'Gulf Joinery & Interiors',
  'Sandy Textiles',
  'Patel & Co.',
].map((name) => ({ name }));

test.each([
  ['AL-REEF UPHOLSTERY (L.L.C.)', 'Al Reef Upholstery'],
  ['Al Noor Glass Co.L.L.C', 'Al Noor Glass'],
  ['AL-NOOR GLASS L.L.C – S.P.C', 'Al Noor Glass'],
  ['GULF JOINERY AND\nINTERIORS', 'Gulf Joinery & Interiors'],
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

test.each([
  ['AL-REEF UPHOLSTERY (L.L.C.)', 'Al Reef Upholstery'],
  ['Gulf Joinery LLC', 'Gulf Joinery & Interiors'],
  ['GULF JOINERY INTERIORS TRADING LLC', 'Gulf Joinery & Interiors'],
  ['Patel and Co. Ltd', 'Patel & Co.'],
  ['Patel & Sons', undefined],
  ['Gulf Timber', undefined],
])('an invoice of "%s" becomes a bill of %s', (name, found) => {
  expect(findSupplierForBill(name, suppliers)?.name).toBe(found);
});
