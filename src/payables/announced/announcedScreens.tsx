import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { LookBadge } from '@/ui/cards/LookBadge';
import type { IconName } from '@/ui/iconName';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { theme } from '@/ui/theme';

export const VendorReturnsScreen = () => (
  <Announcement
    title="Vendor Returns"
    icon="return-down-back-outline"
    description="Manage returns to vendors and suppliers. Track returned items, reasons, and credit notes."
  />
);

export const VendorCreditsScreen = () => (
  <Announcement
    title="Vendor Credits"
    icon="card-outline"
    description="Track vendor credits and refunds. Manage credit notes received from suppliers for returns or adjustments."
  />
);

function Announcement({ title, icon, description }: { title: string; icon: IconName; description: string }) {
  return (
    <NoticeScreen title={title} onBack={useLeaveScreen()}>
      <View style={styles.block}>
        <View style={styles.circle}>
          <Ionicons name={icon} size={64} color={colors.text.muted} />
        </View>
        <Text style={styles.title}>{title}</Text>
        <Text style={styles.description}>{description}</Text>
        <LookBadge
          look={{ label: 'Coming Soon', color: colors.brand.primary, background: colors.brand.primarySoft }}
        />
      </View>
    </NoticeScreen>
  );
}

const { colors, spacing, fontSize, fontWeight } = theme;
const styles = StyleSheet.create({
  block: {
    flex: 1,
    maxWidth: 300 + 2 * spacing.md,
    paddingHorizontal: spacing.md,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
  },
  circle: {
    width: 120,
    height: 120,
    borderRadius: 60,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.neutral.surface,
  },
  title: { fontSize: fontSize.xl, fontWeight: fontWeight.bold, color: colors.neutral.white },
  description: { fontSize: fontSize.base, textAlign: 'center', color: 'rgba(255, 255, 255, 0.75)' },
});
