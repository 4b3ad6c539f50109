import Feather from '@expo/vector-icons/Feather';
import { Banner } from '@/ui/notices/Banner';

interface PendingStripProps {
  text: string;
  /** The word at the right end; a chevron without it. */
  action?: string;
  onPress?: () => void;
}

const INK = '#92400E';

/** Points out transactions that are not completed yet. */
export const PendingStrip = ({ text, action, onPress }: PendingStripProps) => (
  <Banner
    tone="warning"
    icon="feather:clock"
    text={text}
    onPress={onPress}
    action={onPress && (action || <Feather name="chevron-right" size={16} color={INK} />)}
  />
);
