/*
 * Draws the band that lies over the top of the CRM tab: brand mark and caption in the middle, a
 * 42-wide slot on either side, and the stories below. The band measures itself on layout and hands
 * its height to the parent, which passes a height back as the distance to slide. The round button
 * defined here has the size of the side slots, so a control built on it fills a slot exactly.
 */
import Feather from '@expo/vector-icons/Feather';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { FeatherName } from '@/ui/iconName';
import { useTopCoveredByButton } from '@/ui/screen/floatingButton';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { slidingUp } from '@/ui/screen/useScrollHide';
import { VorkaMark, VorkaWordmark } from '@/ui/VorkaMark';
import { common } from '../cards';
import { CRM_PALETTE } from './palette';

interface CrmHeaderProps {
  /**
   * May be false, as it is without a company. The slot around it keeps its width either way, so
   * the brand stays centred.
   */
  left: ReactNode;
  right: ReactNode;
  height: number;
  onHeight: (height: number) => void;
  /** The band of stories. */
  children: ReactNode;
}

/** The band's padding, its row of buttons and the gap below that. */
const ABOVE_STORIES = 10 + 42 + 12;

/** Floats over the tab's content, and hides and returns with the tab bar. */
export function CrmHeader({ left, right, height, onHeight, children }: CrmHeaderProps) {
  const { top } = useSafeAreaInsets();
  // Adds room under the row of buttons only where the covered stretch reaches past it. With an
  // inset of 44 and 120 covered, 120 - 44 - 64 gives 12; with 90 covered the result would be -18,
  // and the max turns it into 0 so that the stories aren't pulled up over the buttons.
  const marginBottom = Math.max(0, useTopCoveredByButton() - top - ABOVE_STORIES);
  // Outside a tab bar the context may be empty, and then no offset is passed on.
  const sliding = slidingUp(useTabBar()?.translateY, height);
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
      style={[styles.header, sliding]}
    >
      <LinearGradient colors={['#E7F3EA', CRM_PALETTE.page]} style={[styles.band, { paddingTop: top + 10 }]}>
        <View style={[common.row, styles.top, { marginBottom }]}>
          <View style={styles.side}>{left}</View>
          <View style={[common.fill, common.centred]}>
            <View style={common.tight}>
              <VorkaMark height={26} />
              <VorkaWordmark width={94} />
            </View>
            <Text accessibilityRole="header" style={styles.caption}>
              CRM
            </Text>
          </View>
          <View style={styles.side}>{right}</View>
        </View>
        {children}
      </LinearGradient>
    </Animated.View>
  );
}

export function HeaderButton({
  icon,
  label,
  onPress,
}: {
  icon: FeatherName;
  /**
   * The button shows an icon and no text, so this is what a screen reader has to announce.
   */
  label: string;
  onPress: () => void;
}) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[common.centred, styles.side, styles.button]}
    >
      <Feather name={icon} size={20} color={CRM_PALETTE.greenDark} />
    </Pressable>
  );
}

/**
 * The radius of 21 is half of the 42 in side, which makes the button a circle. The paddings, the
 * gap and that 42 are also added up in ABOVE_STORIES, so change them together.
 */
const styles = StyleSheet.create({
  header: { position: 'absolute', top: 0, left: 0, right: 0 },
  band: { gap: 12, paddingBottom: 10 },
  top: { paddingHorizontal: 16 },
  side: { width: 42, height: 42 },
  button: {
    borderRadius: 21,
    borderWidth: 1,
    borderColor: CRM_PALETTE.border,
    backgroundColor: CRM_PALETTE.card,
  },
  caption: { fontSize: 11, fontWeight: '700', letterSpacing: 2, color: CRM_PALETTE.inkSoft },
});
