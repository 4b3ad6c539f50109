export const counted = (count: number, one: string, many = `${one}s`) =>
  `${count.toLocaleString('en-US')} ${count === 1 ? one : many}`;

/** No line breaks between the code and its amount. */
export const money = (amount: number, currency: string) =>
  `${currency}\u00a0${Math.round(amount).toLocaleString(currency === 'INR' ? 'en-IN' : 'en-US')}`;

/** "in_transit" reads "In transit". */
export const inWords = (code: string) => code.charAt(0).toUpperCase() + code.slice(1).replaceAll('_', ' ');

export const listed = (parts: string[]) => new Intl.ListFormat('en-GB').format(parts);

export const dayInWords = (day: string) =>
  new Date(day).toLocaleDateString('en-GB', { dateStyle: 'medium', timeZone: 'UTC' });
