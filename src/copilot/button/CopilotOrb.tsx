/*
 * Draws the button's face as nested views: a white rim with a shadow, a gradient disc with the
 * icon, and a small badge over the lower right edge. It keeps no state, as `listening` alone
 * chooses colours and icon and hides the badge. `Breathing` wraps the rim, so that all parts grow
 * together.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { BUTTON_SIZE } from '@/ui/screen/floatingButton';
import { theme } from '@/ui/theme';
import { Breathing } from './Breathing';

const { white, border } = theme.colors.neutral;

/** The button's face. Its badge tells that it also listens. */
export function CopilotOrb({ listening }: { listening: boolean }) {
  return (
    <Breathing>
      <View style={styles.rim}>
        <LinearGradient
          colors={listening ? ['#F87171', '#DC2626'] : ['#818CF8', '#4F46E5', '#1E40AF']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 1 }}
          style={styles.disc}
        >
          <Ionicons name={listening ? 'mic' : 'sparkles'} size={24} color={white} />
        </LinearGradient>
        {!listening && (
          <View style={styles.badge}>
            <Ionicons name="mic" size={10} color={theme.colors.brand.primary} />
          </View>
        )}
      </View>
    </Breathing>
  );
}

/**
 * The radius is half the rim's side. The disc is smaller, and a radius beyond half its side still
 * gives a circle.
 */
const round = { alignItems: 'center', justifyContent: 'center', borderRadius: BUTTON_SIZE / 2 } as const;

/**
 * The disc is 6 smaller than the rim and centred in it, which leaves a white edge 3 wide.
 */
const styles = StyleSheet.create({
  rim: {
    ...round,
    ...theme.shadow.lg,
    width: BUTTON_SIZE,
    height: BUTTON_SIZE,
    backgroundColor: white,
    shadowOpacity: 0.3,
    elevation: 8,
  },
  disc: { ...round, width: BUTTON_SIZE - 6, height: BUTTON_SIZE - 6 },
  badge: {
    ...round,
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 20,
    height: 20,
    borderWidth: 1,
    borderColor: border,
    backgroundColor: white,
    elevation: 4,
  },
});
