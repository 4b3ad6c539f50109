/*
 * Checks what the app's build makes, by running the real tools. One test generates the Android
 * project in a temporary copy and searches its files, and another bundles the settings twice with
 * different addresses. Both share the environment below, whose values reappear in the
 * expectations. The last test needs neither: it runs the transformed fetch package in a sandbox
 * with a request and timers of its own.
 */
import { execFileSync } from 'node:child_process';
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import { transformFileSync } from '@babel/core';

const root = join(__dirname, '../..');
/**
 * Generated files land here and not in the repository; the folder goes after the last test.
 */
const copy = mkdtempSync(join(tmpdir(), 'vorka-android-'));
afterAll(() => rmSync(copy, { recursive: true }));

const settings = {
  VORKA_APP_ID: 'com.vorka.mobile',
  VORKA_BUILD_NUMBER: '42',
  VORKA_GOOGLE_SERVICES_FILE: './google.json',
  EXPO_PUBLIC_GOOGLE_MAPS_API_KEY: 'key-for-maps',
};
// Expo leaves the files behind that it unpacks into the temporary folder.
const env = { ...process.env, ...settings, TMPDIR: copy, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' };
/**
 * Runs Node in the copy and returns what it prints. A failing command throws, which fails the
 * test.
 */
const run = (...args: string[]) =>
  execFileSync(process.execPath, args, { cwd: copy, env, encoding: 'utf8', stdio: 'pipe' });
/**
 * Reads a generated file, so it works only after the prebuild has run.
 */
const made = (file: string) => readFileSync(join(copy, 'android', file), 'utf8');

test('the generated Android project has what a release needs', () => {
  // Only what the prebuild needs is copied; the packages are linked, since copying them would take
  // long.
  for (const name of ['app.config.js', 'package.json', 'assets'])
    cpSync(join(root, name), join(copy, name), { recursive: true });
  symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
  writeFileSync(join(copy, 'google.json'), 'for pushes');
  run('node_modules/expo/bin/cli', 'prebuild', '--platform', 'android', '--no-install');

  const gradle = made('app/build.gradle');
  // The 42 is `VORKA_BUILD_NUMBER` from the settings above.
  expect(gradle).toMatch(/versionCode 42$/m);
  // What is said last holds, and the project first names the debug key, which everybody has.
  const signing = gradle.match(/signingConfigs\.debug|release\.signingConfig = .*VORKA_KEYSTORE/g);
  // Matches come in the order of the file, so `pop` gives the last signing configuration that is
  // named.
  expect(signing?.pop()).toContain('VORKA_KEYSTORE');
  expect(made('app/google-services.json')).toBe('for pushes');
  expect(made('app/src/main/res/values/strings.xml')).toMatch(/user_interface_style.*>light</);
  // The inner pattern can't step over a closing `</style>`, so the item has to be in `AppTheme`
  // itself and not in a later style.
  expect(made('app/src/main/res/values/styles.xml')).toMatch(
    /"AppTheme"(?:(?!<\/style>).)*"android:useBoundsForWidth">false</s,
  );
  expect(made('gradle.properties')).toMatch(/^org\.gradle\.jvmargs=.*MaxMetaspaceSize=1g$/m);
  const activity = made('app/src/main/java/com/vorka/mobile/MainActivity.kt');
  // The `s` flag lets `.*` run across lines, so this also checks the order: the client factory has
  // to be set before `super.onCreate`.
  expect(activity).toMatch(
    /setOkHttpClientFactory .*\.pingInterval\(15, .*\.addInterceptor .*"Prefer"\) == null && !request\.url\.encodedPath\.endsWith\("\/document-intelligence"\)\s+if \(body == null \|\| mayRepeat\) chain\.proceed\(request\).*isOneShot\(\) = true.*super\.onCreate/s,
  );
  expect(activity).toMatch(/\.dns\(.*sortedBy { it is java\.net\.Inet6Address }.*super\.onCreate/s);
  expect(activity).toMatch(
    /savedInstanceState != null\) .*removeExtra\("google\.message_id"\).*super\.onCreate/s,
  );

  const manifest = made('app/src/main/AndroidManifest.xml');
  expect(manifest).toContain('"key-for-maps"');
  expect(manifest).toMatch(
    /<application .*android:supportsRtl="false".* tools:replace="android:supportsRtl"/,
  );
  // Evaluates the configuration in the copy with the same settings. The line break comes from
  // Node's `-p`, which prints the result.
  expect(run('-p', 'String(require("./app.config").expo.extra.hasMapKey)')).toBe('true\n');
  // The store wants reasons for others, such as the place in the background or all photos.
  const permissions = manifest.matchAll(
    /<uses-permission android:name="(?:android\.permission\.)?([\w.]+)"(?!.*"remove")/g,
  );
  // The names are in the manifest's order and without the `android.permission.` prefix. Entries
  // marked "remove" on the same line are passed over, and one permission more or less fails the
  // test.
  expect(Array.from(permissions, ([, name]) => name)).toEqual([
    'ACCESS_COARSE_LOCATION',
    'ACCESS_FINE_LOCATION',
    'CAMERA',
    'INTERNET',
    'MODIFY_AUDIO_SETTINGS',
    'READ_EXTERNAL_STORAGE',
    'RECORD_AUDIO',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ]);
});

test('a build has its own settings, although a build server keeps what the last one has made', () => {
  const bundle = join(copy, 'settings.bundle');
  const options = `--platform android --dev false --entry-file src/app/settings.ts --bundle-output ${bundle}`;
  // Two addresses one after the other: if the second bundle reused a cached result of the first,
  // it would still hold the trial address.
  for (const address of ['https://trial.example', 'https://work.example']) {
    execFileSync(
      process.execPath,
      ['node_modules/expo/bin/cli', 'export:embed', '--reset-cache', ...options.split(' ')],
      { cwd: root, env: { ...env, EXPO_PUBLIC_SUPABASE_URL: address }, stdio: 'pipe' },
    );
    expect(readFileSync(bundle, 'utf8').match(/supabaseUrl:"(.*?)"/)?.[1]).toBe(address);
  }
});

test('while the app is away, and no timer runs, an answer is heard; a failure waits for the return', async () => {
  // Timers are collected here and don't run until the test rings them, as on a phone whose app is
  // in the background.
  const timers: (() => void)[] = [];
  /** Ends as its address says. */
  class XMLHttpRequest {
    status = 200;
    end = '';
    open(_method: string, address: string) {
      this.end = address;
    }
    /**
     * Calls the handler named by the address: fetching "onload" succeeds at once, and "onerror"
     * fails.
     */
    send() {
      (this as never as Record<string, () => void>)[this.end]?.();
    }
    getAllResponseHeaders() {}
  }
  // These are the sandbox's globals. The microtask queue is the real one, so only what goes
  // through `setTimeout` is held back.
  const phone = { XMLHttpRequest, queueMicrotask, setTimeout: (ring: () => void) => timers.push(ring) };
  // Not by an import: the tests' cache keeps the package as an earlier configuration has made it.
  runInNewContext(transformFileSync(require.resolve('whatwg-fetch'), { cwd: root })?.code ?? '', phone);

  const heard: string[] = [];
  for (const end of ['onload', 'onerror'])
    (phone as never as typeof globalThis).fetch(end).then(
      () => heard.push('answer'),
      () => heard.push('failure'),
    );
  // Lets all waiting promise callbacks run before the check; without it nothing would have been
  // heard yet.
  await new Promise(setImmediate);
  expect(heard).toEqual(['answer']);
  // Stands for the return to the app: only now may the failure arrive.
  for (const ring of timers) ring();
  await new Promise(setImmediate);
  expect(heard).toEqual(['answer', 'failure']);
});
