/** An id made on the phone, for a new record or as the idempotency key of a press; see `commit`. */
export function newId(): string {
  return asUuid(crypto.getRandomValues(new Uint8Array(16)), 4);
}

/**
 * The id of one step of something that has an id, the same on every phone and after every restart:
 * `derivedId(receiptId, 'stock of line 3')`. Stored rows carry these ids, so the arithmetic must never change.
 */
export function derivedId(id: string, step: string): string {
  const text = `${id.toLowerCase()}/${step}`;
  // FNV-1a at 128 bits. The text goes through twice, so that its last letters reach every byte.
  let hash = 0x6c62272e07bb014262b821756295c58dn;
  for (const letter of text + text) {
    hash = BigInt.asUintN(128, (hash ^ BigInt(letter.codePointAt(0) ?? 0)) * 0x1000000000000000000013bn);
  }
  return asUuid(
    Uint8Array.from({ length: 16 }, (_, index) => Number((hash >> BigInt(120 - 8 * index)) & 0xffn)),
    8,
  );
}

function asUuid(bytes: Uint8Array, version: number): string {
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | (version << 4);
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return [8, 12, 16, 20, 32].map((end, i, ends) => hex.slice(i ? ends[i - 1] : 0, end)).join('-');
}

/** An id for what is stored on this phone alone. */
export const localId = (prefix: string) =>
  `${prefix}_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 8)}`;
