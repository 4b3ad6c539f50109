/*
 * Builds the shortcut screen for the user's role. The actions meant for the role are filtered
 * first, and the pinned, recent and category sections are all cut from that list, so a pin or
 * recent id the role may not use does not appear. Pins, recent ids and the offline flag are local
 * state that the cards change through open and togglePin and the role card through its switch. A
 * pinned or recent action also stays in its category, so it can be on screen twice.
 */
import Feather from '@expo/vector-icons/Feather';
import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { IconFact } from '@/ui/cards/IconFact';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import type { FeatherName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { RefreshScroll } from '@/ui/screen/RefreshScroll';
import { theme } from '@/ui/theme';
import { QuickActionCard } from './QuickActionCard';
import { Figures, RoleCard } from './QuickActionRole';
import { availableActions, QUICK_ACTION_CATEGORIES, type QuickAction, withRecent } from './quickActions';

/** Shortcuts to what the role does most. Pins and the offline switch last as long as the screen. */
export function QuickActionsScreen() {
  const { user } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  // Changed by the switch alone and not read from the network; it disables the cards without
  // offline support.
  const [offline, setOffline] = useState(false);
  // Ids the role is not offered stay in this list but are not shown: a guest has neither of these
  // two, so the section is empty.
  const [pinned, setPinned] = useState(['new-order', 'collect-payment']);
  const [recent, setRecent] = useState<readonly string[]>(['new-order', 'start-delivery', 'scan-grn']);

  // Without a user the role is "guest", which leaves the actions meant for everybody.
  const role = user?.role ?? 'guest';
  const available = useMemo(() => availableActions(role), [role]);
  const isPinned = ({ id }: QuickAction) => pinned.includes(id);
  // The recent section drops pinned actions before it cuts to three, so they take up no places. At
  // first a salesman sees no such section: "new-order" is pinned, and the other two recent actions
  // are not meant for that role. Filtering keeps the order of the available list, so neither the
  // pins nor the recent ids set the order of the cards.
  const sections: Omit<SectionProps, 'renderCard'>[] = [
    { title: 'Pinned Actions', icon: 'star', actions: available.filter(isPinned) },
    {
      title: 'Recently Used',
      icon: 'clock',
      actions: available.filter((action) => recent.includes(action.id) && !isPinned(action)).slice(0, 3),
    },
    ...QUICK_ACTION_CATEGORIES.map(({ key, title, icon }) => {
      // Pinned actions are counted here as well. Giving a count is what makes the heading show a
      // number; the two sections above give none.
      const actions = available.filter(({ category }) => category === key);
      return { title, icon, actions, count: actions.length };
    }),
  ];

  // The function form of the setter builds on the latest list, and the id is noted before the
  // screen changes.
  const open = ({ id, route }: QuickAction) => {
    setRecent((before) => withRecent(before, id));
    navigation.navigate(route);
  };
  // Removes the id when it is there and appends it otherwise, so the list holds no duplicates.
  const togglePin = (id: string) =>
    setPinned((before) => (before.includes(id) ? before.filter((other) => other !== id) : [...before, id]));
  // The same action can be drawn in two sections, which the key allows, since keys need to differ
  // among siblings alone.
  const renderCard = (action: QuickAction) => (
    <QuickActionCard
      key={action.id}
      action={action}
      pinned={isPinned(action)}
      offline={offline}
      onPress={open}
      onPin={togglePin}
    />
  );

  // The figure for pins counts the available ones, not the stored ids, so a guest starts with 0
  // and not 2. An empty user name is replaced like a missing one.
  return (
    <FloatingScreen title="Quick Actions" onBack={leave}>
      {(frame) => (
        <RefreshScroll {...frame} onRefresh={briefly}>
          <View style={styles.body}>
            <IconFact icon="feather:zap" color={onGround.hint}>
              Fast access to common tasks
            </IconFact>
            {offline && (
              <View style={styles.offline}>
                <Feather name="wifi-off" size={16} color={theme.colors.neutral.white} />
                <Text style={styles.offlineText}>You're offline. Some actions may be limited.</Text>
              </View>
            )}
            <RoleCard
              name={user?.name || 'Guest User'}
              role={role}
              offline={offline}
              onToggle={() => setOffline(!offline)}
            />
            <Figures
              figures={{
                Available: available.length,
                'Offline Ready': available.filter(({ offlineSupported }) => offlineSupported).length,
                Pinned: available.filter(isPinned).length,
              }}
            />
            {sections.map((section) => (
              <Section key={section.title} {...section} renderCard={renderCard} />
            ))}
            <View style={styles.line}>
              <Feather name="info" size={14} color={onGround.hint} />
              <Text style={styles.lineText}>Actions marked with </Text>
              <Feather name="wifi-off" size={13} color={onGround.accent} />
              <Text style={styles.lineText}> work offline</Text>
            </View>
          </View>
        </RefreshScroll>
      )}
    </FloatingScreen>
  );
}

/** The pull gesture, which only shows its spinner: the actions are part of the app, so there is nothing to load. */
const briefly = () => new Promise((resolve) => setTimeout(resolve, 500));

/**
 * The section list is typed without renderCard, which is added when the sections are drawn.
 */
interface SectionProps {
  title: string;
  icon: FeatherName;
  actions: QuickAction[];
  count?: number;
  renderCard: (action: QuickAction) => React.ReactNode;
}

function Section({ title, icon, actions, count, renderCard }: SectionProps) {
  // Leaves out the heading too, so a role sees no titles of categories it has nothing in.
  if (actions.length === 0) return null;
  return (
    <View style={styles.section}>
      <SectionHeading title={title} icon={<Feather name={icon} size={16} color={onGround.accent} />}>
        {count !== undefined && <Text style={styles.lineText}>{count}</Text>}
      </SectionHeading>
      {actions.map(renderCard)}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { padding: theme.spacing.md, gap: theme.spacing.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  lineText: { fontSize: theme.fontSize.sm, color: onGround.hint },
  offline: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.xs,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.semantic.danger,
  },
  offlineText: { flex: 1, fontSize: theme.fontSize.sm, color: theme.colors.neutral.white },
  section: { gap: theme.spacing.xs },
});
