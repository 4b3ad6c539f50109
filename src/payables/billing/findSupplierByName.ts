/** The supplier with the name on an invoice, else the only one whose name contains its first word. Null where several fit. */
export function findSupplierByName<Supplier extends { name: string }>(
  vendorName: string,
  suppliers: Supplier[],
): Supplier | null {
  const wanted = vendorName.trim().toLowerCase();
  const word = firstWord(wanted);
  if (!word) return null;
  const named = suppliers.filter(({ name }) => name.toLowerCase() === wanted);
  const [only = null, ...others] = named.length
    ? named
    : suppliers.filter(({ name }) => name.toLowerCase().includes(word));
  return others.length ? null : only;
}

export const firstWord = (name: string) => name.trim().split(' ')[0] ?? '';
