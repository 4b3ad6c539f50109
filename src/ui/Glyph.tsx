import Feather from '@expo/vector-icons/Feather';
import Ionicons from '@expo/vector-icons/Ionicons';
import type { FeatherName, IconName } from './iconName';

/** The two icon sets share many names, so the second one's are marked. */
export type GlyphName = IconName | `feather:${FeatherName}`;

const FEATHER = 'feather:';

/** An icon of either set. */
export const Glyph = ({ name, ...look }: { name: GlyphName; size: number; color: string }) =>
  name.startsWith(FEATHER) ? (
    <Feather name={name.slice(FEATHER.length) as FeatherName} {...look} />
  ) : (
    <Ionicons name={name as IconName} {...look} />
  );
