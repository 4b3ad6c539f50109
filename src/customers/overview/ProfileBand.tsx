import { LinearGradient } from 'expo-linear-gradient';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { Avatar } from '@/ui/cards/Avatar';
import { IconFact } from '@/ui/cards/IconFact';
import { IconTile } from '@/ui/cards/IconTile';
import type { FeatherName } from '@/ui/iconName';
import { Badge, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { formatMonthAndYear } from '@/ui/time/dates';
import { capitalised } from '@/ui/words';
import { call, writeMail, writeOnWhatsApp } from '../contact';
import type { CustomerRecord } from '../records';
import { SEGMENT_LOOKS } from '../segments';
import type { Customer360Data } from './customer360';
import { text } from './sections';

const WHITE = theme.colors.neutral.white;
const VEIL = 'rgba(255, 255, 255, 0.22)';

export const standingOf = ({ status }: CustomerRecord) =>
  status ? `${capitalised(status)} Customer` : undefined;

export function ProfileBand({ profile, segment }: Pick<Customer360Data, 'profile' | 'segment'>) {
  const pills = [
    ...(segment ? [SEGMENT_LOOKS[segment].label.toUpperCase()] : []),
    ...(profile.tags ?? []).slice(0, 2),
  ];
  return (
    <LinearGradient colors={['#15803D', '#22C55E']} style={styles.band}>
      <Avatar name={profile.name} size={64} tone={{ color: WHITE, background: VEIL }} />
      <Text style={styles.name}>{profile.name}</Text>
      {profile.status ? <Text style={styles.standing}>{standingOf(profile)}</Text> : null}
      <View style={[text.wrap, styles.centred]}>
        {[...new Set(pills)].map((label) => (
          <Badge key={label} label={label} color={WHITE} backgroundColor={VEIL} />
        ))}
      </View>
      <View style={[text.wrap, styles.centred]}>
        {profile.phone ? (
          <IconFact icon="feather:phone" color={WHITE}>
            {profile.phone}
          </IconFact>
        ) : null}
        {profile.email ? (
          <IconFact icon="feather:mail" color={WHITE}>
            {profile.email}
          </IconFact>
        ) : null}
      </View>
      <IconFact
        icon="feather:calendar"
        color={WHITE}
      >{`Customer since ${formatMonthAndYear(profile.created_at)}`}</IconFact>
    </LinearGradient>
  );
}

export function ActionRow({ profile: { phone, email } }: { profile: CustomerRecord }) {
  const navigation = useAppNavigation();
  const byPhone = (reach: (phone: string) => void) => () =>
    phone ? reach(phone) : showAlert('No phone number');
  return (
    <Card style={styles.actions}>
      <Action label="Call" icon="phone" color="#3B82F6" onPress={byPhone(call)} />
      <Action label="WhatsApp" icon="message-circle" color="#16A34A" onPress={byPhone(writeOnWhatsApp)} />
      <Action
        label="Email"
        icon="mail"
        color="#F59E0B"
        onPress={() => (email ? writeMail(email) : showAlert('No email address'))}
      />
      <Action
        label="New Order"
        icon="shopping-bag"
        color="#6366F1"
        onPress={() => navigation.navigate('SalesBucket')}
      />
    </Card>
  );
}

const Action = ({
  label,
  onPress,
  ...tile
}: {
  label: string;
  icon: FeatherName;
  color: string;
  onPress: () => void;
}) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.action, pressed && styles.pressed]}
  >
    <IconTile {...tile} icon={`feather:${tile.icon}`} />
    <Text style={text.small}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    gap: 8,
    padding: 20,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
  },
  name: { textAlign: 'center', fontSize: theme.fontSize.xl, fontWeight: theme.fontWeight.bold, color: WHITE },
  standing: { fontSize: 13, color: WHITE },
  centred: { justifyContent: 'center', columnGap: 8, maxWidth: '100%' },
  actions: { flexDirection: 'row', marginHorizontal: 16, padding: 12 },
  action: { flex: 1, alignItems: 'center', gap: 6 },
  pressed: { opacity: 0.6 },
});
