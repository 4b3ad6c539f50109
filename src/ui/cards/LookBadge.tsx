import { PlainGlyph, type PlainName } from '../Glyph';
import type { FeatherName } from '../iconName';
import { Badge } from '../kit';

/** A colour and the pale ground that it stands on. */
export interface Tone {
  color: string;
  background: string;
}

/** How a status is called and drawn, where it needs no icon. */
export interface BadgeLook extends Tone {
  label: string;
  icon?: PlainName;
}

/** How a status is called and drawn. */
export interface Look extends BadgeLook {
  icon: FeatherName;
}

interface LookBadgeProps {
  look: Omit<BadgeLook, 'label'> & { label?: string };
  /** Stands in place of the look's own label. */
  label?: string;
}

/** Lines up with its neighbours, as the row around it says. */
const IN_LINE = { alignSelf: 'auto' } as const;

/** A status, or another short fact, with its icon and colours. */
export const LookBadge = ({
  look: { icon, color, background, ...look },
  label = look.label,
}: LookBadgeProps) => (
  <Badge
    label={label ?? ''}
    leading={icon && <PlainGlyph name={icon} size={12} color={color} />}
    color={color}
    backgroundColor={background}
    style={IN_LINE}
  />
);
