import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { useEffect } from 'react';
import { Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTabBar } from '@/ui/screen/TabBarContext';
import { useKeyboardShown } from '@/ui/screen/useKeyboardShown';
import { theme } from '@/ui/theme';

const ROW_HEIGHT = 56;

/** The floating bottom bar; it slides away with the screens' scrolling. */
export function AnimatedTabBar({ state, descriptors, navigation }: BottomTabBarProps) {
  const insets = useSafeAreaInsets();
  const gap = insets.bottom > 0 ? insets.bottom : 12;
  const hidden = ROW_HEIGHT + gap + 20;
  const tabBar = useTabBar();
  const focusedTab = state.routes[state.index]?.key;
  useEffect(() => {
    if (focusedTab) tabBar?.show();
  }, [focusedTab, tabBar]);
  const typing = useKeyboardShown();
  const translateY = tabBar?.translateY.interpolate({ inputRange: [0, 1], outputRange: [0, hidden] });

  if (typing) return null;
  return (
    <Animated.View
      accessibilityRole="tablist"
      style={[styles.bar, { bottom: gap }, translateY && { transform: [{ translateY }] }]}
    >
      {state.routes.map((route, index) => {
        const options = descriptors[route.key]?.options ?? {};
        const focused = index === state.index;
        const color = focused ? theme.colors.brand.primary : theme.colors.text.muted;
        const label = typeof options.tabBarLabel === 'string' ? options.tabBarLabel : options.title;
        const badge = options.tabBarBadge;

        const press = () => {
          const event = navigation.emit({
            type: 'tabPress',
            target: route.key,
            canPreventDefault: true,
          });
          if (!focused && !event.defaultPrevented) navigation.navigate(route.name, route.params);
        };

        return (
          <Pressable
            key={route.key}
            accessibilityRole="tab"
            aria-selected={focused}
            accessibilityLabel={options.tabBarAccessibilityLabel}
            style={styles.tab}
            onPress={press}
            onLongPress={() => navigation.emit({ type: 'tabLongPress', target: route.key })}
          >
            <View style={[styles.dot, focused && styles.dotShown]} />
            <View>
              {options.tabBarIcon?.({ focused, color, size: 22 })}
              {!!badge && (
                <View style={styles.badge}>
                  <Text style={styles.count}>{Number(badge) > 99 ? '99+' : badge}</Text>
                </View>
              )}
            </View>
            <Text numberOfLines={1} style={[styles.label, { color }, focused && styles.labelFocused]}>
              {label ?? route.name}
            </Text>
          </Pressable>
        );
      })}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 16,
    right: 16,
    height: ROW_HEIGHT,
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    borderRadius: ROW_HEIGHT / 2,
    backgroundColor: theme.colors.neutral.white,
    boxShadow: '0 6px 24px rgba(0, 0, 0, 0.32)',
    elevation: 12,
  },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 4, height: 4, borderRadius: 2, marginBottom: 2 },
  dotShown: { backgroundColor: theme.colors.brand.primary },
  label: { fontSize: 11, fontWeight: '400', marginTop: 1 },
  labelFocused: { fontWeight: '600' },
  badge: {
    position: 'absolute',
    top: -5,
    left: 12,
    minWidth: 16,
    height: 16,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    paddingHorizontal: 4,
    backgroundColor: theme.colors.semantic.danger,
  },
  count: { color: theme.colors.neutral.white, fontSize: 10, fontWeight: '700' },
});
