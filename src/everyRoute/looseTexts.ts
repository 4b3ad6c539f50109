interface Drawn {
  type: string;
  children: (Drawn | string)[] | null;
}

const HOLDS_TEXT = ['Text', 'TextInput'];

/** The texts that stand directly in a view, such as the 0 of `{count && …}`. A browser draws them; a phone refuses them. */
export function looseTexts(node: Drawn | string | (Drawn | string)[] | null, parent = 'the app'): string[] {
  if (node === null) return [];
  if (Array.isArray(node)) return node.flatMap((child) => looseTexts(child, parent));
  if (typeof node !== 'string') return looseTexts(node.children, node.type);
  return HOLDS_TEXT.includes(parent) ? [] : [`"${node}" in ${parent}`];
}
