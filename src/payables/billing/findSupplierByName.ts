/** The one supplier of that name, else the one whose name holds its first word. Of several, none is guessed. */
export function supplierMeant<Supplier extends { name: string }>(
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
