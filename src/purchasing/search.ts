/** Whether the text occurs in one of the fields, whatever its case. */
export const occursIn = (text: string, ...fields: (string | null | undefined)[]) =>
  fields.some((field) => (field ?? '').toLowerCase().includes(text.toLowerCase()));
