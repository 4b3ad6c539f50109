import { Avatar } from '@/ui/cards/Avatar';
import { IconTile } from '@/ui/cards/IconTile';
import { night } from '../night';

/** The user's picture, else the initials, else an icon. */
export const UserAvatar = ({ uri, name }: { uri?: string; name?: string }) =>
  uri || name?.trim() ? (
    <Avatar name={name} photoUrl={uri} size={34} tone={{ color: night.bright, background: night.line }} />
  ) : (
    <IconTile round icon="person" size={34} color={night.text} background={night.line} />
  );
