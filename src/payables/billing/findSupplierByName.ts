// Dots may have joined two of them, as in "CO.L.L.C".
const LEGAL_FORMS =
  /( (fzco|fze|gmbh|inc|l l c|spa|srl|w l l|(co|company|est|establishment|fz|private|pvt)?(limited|llc|llp|ltd|wll)?))+$/;

/** "AL-REEF UPHOLSTERY (L.L.C.)" as "alreefupholstery". */
const bare = (name: string) =>
  name
    .toLowerCase()
    .replaceAll('.', '')
    .replace(/ and |&/g, ' & ')
    .split(/[\s,()/-]+/)
    .join(' ')
    .trim()
    .replace(LEGAL_FORMS, '')
    .replaceAll(' ', '');

/**
 * The supplier with the name on an invoice, else the only one whose name differs in its legal form and signs alone, else the only one whose
 * name contains its first word. Null where several fit.
 */
export function findSupplierByName<Supplier extends { name: string }>(
  vendorName: string,
  suppliers: Supplier[],
): Supplier | null {
  const wanted = vendorName.trim().toLowerCase();
  const [word = ''] = wanted.split(' ');
  if (!word) return null;
  const ways: ((name: string) => boolean)[] = [
    (name) => name.toLowerCase() === wanted,
    (name) => bare(name) === bare(wanted),
    (name) => name.toLowerCase().includes(word),
  ];
  const found = ways.map((fits) => suppliers.filter(({ name }) => fits(name))).find(({ length }) => length);
  return found?.length === 1 ? (found[0] ?? null) : null;
}
