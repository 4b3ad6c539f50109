import type { Code, CodeFormat } from './Camera.types';

/** The four ways in which a UPC-E leaves zeros out; the first that fits holds. */
const SHORT_FORMS = [
  [/^0([01]\d\d)([0-2])0000(\d{3})(\d)$/, '$1$3$2$4'],
  [/^0([01]\d{3})00000(\d\d)(\d)$/, '$1$2_3$3'],
  [/^0([01]\d{4})00000(\d)(\d)$/, '$1$2_4$3'],
  [/^0([01]\d{5})0000([5-9])(\d)$/, '$1$2$3'],
] as const;

/** The browser's reader widens every UPC to 13 digits. A phone answers the digits on the label, and so do we. */
export function asPrinted(code: Code, wanted: readonly CodeFormat[]): Code {
  const { text, format } = code;
  if (!/^0\d{12}$/.test(text)) return code;
  if (format === 'upc_e') {
    const form = SHORT_FORMS.find(([long]) => long.test(text));
    return form ? { format, text: text.replace(form[0], form[1]).replace('_', '') } : code;
  }
  const isUpcA = format === 'upc_a' || (format === 'ean13' && wanted.includes('upc_a'));
  return isUpcA ? { format: 'upc_a', text: text.slice(1) } : code;
}
