/** Random numbers for the identity library, from the phone's secure source. */
export default function getRandomValues<T extends ArrayBufferView<ArrayBuffer>>(array: T): T {
  return crypto.getRandomValues(array);
}
