import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import type { FeatherName, IconName } from './iconName';

/** The two icon sets share many names, so the second one's are marked. */
export type GlyphName = IconName | `feather:${FeatherName}`;

/** An icon of the second set, or an outline of the first: only there do names end in "-outline". */
export type PlainName = FeatherName | Extract<IconName, `${string}-outline`>;

const FEATHER = 'feather:';

/** An icon of either set. */
export const Glyph = ({ name, ...look }: { name: GlyphName; size: number; color: string }) =>
  name.startsWith(FEATHER) ? (
    <Feather name={name.slice(FEATHER.length) as FeatherName} {...look} />
  ) : (
    <Ionicons name={name as IconName} {...look} />
  );

/** An icon named as in the tables of statuses and tabs. */
export const PlainGlyph = ({ name, ...look }: { name: PlainName; size: number; color: string }) => (
  <Glyph name={name.endsWith('-outline') ? (name as IconName) : `feather:${name as FeatherName}`} {...look} />
);
