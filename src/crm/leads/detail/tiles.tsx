import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { mailLink, phoneLink, whatsappLink } from '@/platform/links/contactLinks';
import { tryLink } from '@/platform/links/openLink';
import type { IconName } from '@/ui/iconName';
import { common } from '../../cards';
import { FC } from '../../form/palette';
import { digitsOf } from '../../phoneNumbers';
import type { LeadRecord } from '../../records';

interface TileProps {
  icon: IconName;
  label: string;
  color?: string;
  /** Without it the tile is dimmed. */
  onPress?: () => void;
}

export function Tile({ icon, label, color = FC.green, onPress }: TileProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={!onPress}
      onPress={onPress}
      style={[common.centred, styles.tile, !onPress && styles.dimmed]}
    >
      <Ionicons name={icon} size={21} color={onPress ? color : FC.inkFaint} />
      <Text style={[common.strong, !onPress && { color: FC.inkFaint }]}>{label}</Text>
    </Pressable>
  );
}

const opening = (link?: string | null) => (link ? () => void tryLink(link) : undefined);

export function ContactTiles({ lead: { whatsapp_number, phone, email } }: { lead: LeadRecord }) {
  const number = whatsapp_number || phone;
  const digits = digitsOf(number);
  return (
    <View style={common.row}>
      <Tile icon="call" label="Call" onPress={opening(number && phoneLink(number))} />
      <Tile
        icon="logo-whatsapp"
        label="WhatsApp"
        color="#25D366"
        onPress={opening(digits && whatsappLink(digits))}
      />
      <Tile icon="mail" label="Email" onPress={opening(email && mailLink(email))} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, gap: 5, paddingVertical: 13, borderRadius: 14, backgroundColor: FC.card },
  dimmed: { opacity: 0.5 },
});
