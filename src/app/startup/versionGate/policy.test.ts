import { evaluateGate, parseBuildNumber, parsePolicy, refreshPolicy, type VersionPolicy } from './policy';

const document = (fields: object) =>
  JSON.stringify({ minimumAndroidBuild: 42, minimumIosBuild: 7, ...fields });
const policy = (message: string | null = null): VersionPolicy => ({
  minimumAndroidBuild: 42,
  minimumIosBuild: 7,
  message,
});

test.each([
  ['other fields', document({ note: 1 }), policy()],
  ['a message with blanks around it', document({ message: '  Update now ' }), policy('Update now')],
  ['a message that is too long', document({ message: 'x'.repeat(601) }), policy()],
  ['the copy of a policy without a message', JSON.stringify(policy()), policy()],
  ['exactly the longest text', document({}).padEnd(4096), policy()],
  ['a text that is too long', document({}).padEnd(4097), null],
  ['an iOS build that is missing', document({ minimumIosBuild: undefined }), null],
  ['a negative build', document({ minimumIosBuild: -1 }), null],
  ['half a build', document({ minimumIosBuild: 1.5 }), null],
  ['a build as text', document({ minimumAndroidBuild: '42' }), null],
  ['a list', '[]', null],
  ['no JSON', '<html>', null],
  ['nothing', '', null],
])('a document with %s', (_, text, expected) => {
  expect(parsePolicy(text)).toEqual(expected);
});

test('only whole build numbers are compared, and only lower ones stopped', () => {
  expect(['41', '4.1', '-1', '4b', ' 4', '', null, '9007199254740992'].map(parseBuildNumber)).toEqual([
    41,
    ...Array(7).fill(null),
  ]);
  const stopped = (platform: string, build: number | null) => evaluateGate(policy(), platform, build).blocked;
  expect(stopped('android', 41)).toBe(true);
  expect(stopped('android', 42)).toBe(false);
  expect(stopped('ios', 7)).toBe(false);
  expect(stopped('web', 1)).toBe(false);
  expect(stopped('android', null)).toBe(false);
});

test('the kept policy decides while no valid one can be fetched', async () => {
  let kept: string | null = null;
  const io = (live: () => Promise<string>) => ({
    fetchPolicyText: live,
    readCachedText: async () => kept,
    writeCachedText: async (text: string) => {
      kept = text;
    },
  });
  const offline = io(() => Promise.reject(new Error('Network request failed')));
  expect(await refreshPolicy(offline)).toBeNull();
  expect(await refreshPolicy(io(async () => document({})))).toEqual(policy());
  expect(await refreshPolicy(offline)).toEqual(policy());
  expect(await refreshPolicy(io(async () => 'Not found'))).toEqual(policy());
});
