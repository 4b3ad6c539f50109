// Dots may have joined two of them, as in "CO.L.L.C".
const LEGAL_FORMS =
  /( (fzco|fze|gmbh|inc|l l c|opc|soc|spa|spc|srl|w l l|(co|company|est|establishment|fz|private|pvt)?(limited|llc|llp|ltd|wll)?))+$/;

/** "AL-REEF UPHOLSTERY (L.L.C.)" as "al reef upholstery". */
const wordsOf = (name: string) =>
  name
    .toLowerCase()
    .replaceAll('.', '')
    .replace(/\band\b|&/g, ' & ')
    .split(/[\s,()/–-]+/)
    .join(' ')
    .trim()
    .replace(LEGAL_FORMS, '');

const lettersOf = (name: string) => wordsOf(name).replaceAll(' ', '');

const beginningOf = (name: string) => `${wordsOf(name).replaceAll(' & ', ' ')} `;

/**
 * The supplier with the name on an invoice, else the only one whose name differs in its legal form and signs alone, else the only one whose
 * name contains its first word. Null where several fit. The last one may be a mere namesake: enough to ask about earlier bills, not to
 * enter a new one.
 */
export function findSupplierByName<Supplier extends { name: string }>(
  vendorName: string,
  suppliers: Supplier[],
): Supplier | null {
  const wanted = vendorName.trim().toLowerCase();
  const [word = ''] = wanted.split(/\s/);
  if (!word) return null;
  const ways: ((name: string) => boolean)[] = [
    (name) => name.toLowerCase() === wanted,
    (name) => lettersOf(name) === lettersOf(wanted),
    (name) => name.toLowerCase().includes(word),
  ];
  const found = ways.map((fits) => suppliers.filter(({ name }) => fits(name))).find(({ length }) => length);
  return found?.length === 1 ? (found[0] ?? null) : null;
}

/**
 * The supplier whose bill a scanned invoice becomes: both names are the same, or one begins with the other, as "Anatolia Rugs Trading" does
 * with "Anatolia Rugs".
 */
export function findSupplierForBill<Supplier extends { name: string }>(
  vendorName: string,
  suppliers: Supplier[],
): Supplier | null {
  const found = findSupplierByName(vendorName, suppliers);
  if (!found) return null;
  const [name, wanted] = [beginningOf(found.name), beginningOf(vendorName)];
  const isOneFirm =
    lettersOf(found.name) === lettersOf(vendorName) || name.startsWith(wanted) || wanted.startsWith(name);
  return isOneFirm ? found : null;
}
