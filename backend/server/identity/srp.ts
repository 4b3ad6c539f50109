import { createHash, createHmac, getDiffieHellman, randomBytes } from 'node:crypto';

/**
 * The password protocol of the identity library (SRP over the 3072-bit group of RFC 3526): both sides prove that they know the
 * password, which itself is neither sent nor kept.
 */
const N = number(getDiffieHellman('modp15').getPrime());
const g = 2n;
const k = hash(bytesOf(N), bytesOf(g));

/** What is kept of a password: a random salt and a number from which the password can't be found. */
export interface PasswordProof {
  salt: string;
  verifier: string;
}

/** `owner` is the pool's name followed by the user's id. */
export function proofOf(owner: string, password: string): PasswordProof {
  const salt = number(randomBytes(16));
  const x = hash(bytesOf(salt), sha256(`${owner}:${password}`));
  return { salt: salt.toString(16), verifier: power(g, x).toString(16) };
}

/** The server's half of one sign-in, kept until the answer comes. */
export interface Exchange {
  clientNumber: bigint;
  secret: bigint;
  serverNumber: bigint;
  verifier: bigint;
}

/** Null for a number from which anybody could work out the key. */
export function beginExchange(clientNumberHex: string, proof: PasswordProof): Exchange | null {
  const clientNumber = BigInt(`0x${clientNumberHex}`);
  if (clientNumber % N === 0n) return null;
  const verifier = BigInt(`0x${proof.verifier}`);
  const secret = number(randomBytes(32));
  return { clientNumber, secret, verifier, serverNumber: (k * verifier + power(g, secret)) % N };
}

/** What a client that knows the password signs the message with. */
export function signatureOf(exchange: Exchange, message: Buffer): Buffer {
  const { clientNumber, secret, serverNumber, verifier } = exchange;
  const u = hash(bytesOf(clientNumber), bytesOf(serverNumber));
  const shared = power(clientNumber * power(verifier, u), secret);
  const extracted = createHmac('sha256', bytesOf(u)).update(bytesOf(shared)).digest();
  const key = createHmac('sha256', extracted).update('Caldera Derived Key\u0001').digest().subarray(0, 16);
  return createHmac('sha256', key).update(message).digest();
}

function power(base: bigint, exponent: bigint): bigint {
  let result = 1n;
  let square = base % N;
  for (let rest = exponent; rest > 0n; rest >>= 1n) {
    if (rest & 1n) result = (result * square) % N;
    square = (square * square) % N;
  }
  return result;
}

function sha256(data: string | Buffer): Buffer {
  return createHash('sha256').update(data).digest();
}

function number(bytes: Buffer): bigint {
  return BigInt(`0x${bytes.toString('hex')}`);
}

function hash(...parts: Buffer[]): bigint {
  return number(sha256(Buffer.concat(parts)));
}

/** As the protocol writes numbers: whole bytes, the first below 0x80. */
function bytesOf(value: bigint): Buffer {
  const hex = value.toString(16);
  const even = hex.length % 2 ? `0${hex}` : hex;
  return Buffer.from(/^[89a-f]/.test(even) ? `00${even}` : even, 'hex');
}
