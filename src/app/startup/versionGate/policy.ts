import { setting } from '@/app/settings';

const PRODUCTION_POLICY_URL = setting('versionPolicyUrl');
const ANDROID_DOWNLOAD_URL = setting('androidPackageUrl');
const IOS_DOWNLOAD_URL = setting('appStoreUrl');

const MAX_POLICY_LENGTH = 4096;
const MAX_MESSAGE_CHARS = 600;

/** The oldest builds that the maker still lets run. */
export interface VersionPolicy {
  minimumAndroidBuild: number;
  minimumIosBuild: number;
  message: string | null;
}

export interface BlockedBuild {
  blocked: true;
  platform: 'android' | 'ios';
  installedBuild: number;
  requiredBuild: number;
  message: string | null;
  downloadUrl: string;
}

type GateResult = { blocked: false } | BlockedBuild;

/** Where the policy comes from and where its copy on this phone lies. */
export interface PolicyIo {
  fetchPolicyText(): Promise<string>;
  readCachedText(): Promise<string | null>;
  writeCachedText(text: string): Promise<void>;
}

const isBuild = (value: unknown): value is number => Number.isSafeInteger(value) && (value as number) >= 0;

/** A document that breaks any rule is no policy at all. */
export function parsePolicy(text: unknown): VersionPolicy | null {
  if (typeof text !== 'string' || !text || text.length > MAX_POLICY_LENGTH) return null;
  let document: unknown;
  try {
    document = JSON.parse(text);
  } catch {
    return null;
  }
  if (typeof document !== 'object' || document === null || Array.isArray(document)) return null;
  const { minimumAndroidBuild, minimumIosBuild, message } = document as Record<string, unknown>;
  if (!isBuild(minimumAndroidBuild) || !isBuild(minimumIosBuild)) return null;
  const words = typeof message === 'string' ? message.trim() : '';
  return {
    minimumAndroidBuild,
    minimumIosBuild,
    message: words && words.length <= MAX_MESSAGE_CHARS ? words : null,
  };
}

export function parseBuildNumber(text: unknown): number | null {
  if (typeof text !== 'string' || !/^\d+$/.test(text)) return null;
  const build = Number(text);
  return isBuild(build) ? build : null;
}

export const resolvePolicyUrl = (override?: string) =>
  override?.startsWith('https://') ? override : PRODUCTION_POLICY_URL;

/** Unknown policies, builds and platforms let the app run. */
export function evaluateGate(
  policy: VersionPolicy | null,
  platform: string,
  installedBuild: number | null,
): GateResult {
  if (!policy || installedBuild === null || (platform !== 'android' && platform !== 'ios'))
    return { blocked: false };
  const [requiredBuild, downloadUrl] =
    platform === 'android'
      ? [policy.minimumAndroidBuild, ANDROID_DOWNLOAD_URL]
      : [policy.minimumIosBuild, IOS_DOWNLOAD_URL];
  if (installedBuild >= requiredBuild) return { blocked: false };
  return { blocked: true, platform, installedBuild, requiredBuild, message: policy.message, downloadUrl };
}

export async function readCachedPolicy(io: PolicyIo): Promise<VersionPolicy | null> {
  try {
    return parsePolicy(await io.readCachedText());
  } catch {
    return null;
  }
}

/** The live policy, which is kept for the next start without network; without a valid one the kept policy. */
export async function refreshPolicy(io: PolicyIo): Promise<VersionPolicy | null> {
  const policy = parsePolicy(await io.fetchPolicyText().catch(() => null));
  if (!policy) return readCachedPolicy(io);
  await io.writeCachedText(JSON.stringify(policy)).catch(() => {});
  return policy;
}
