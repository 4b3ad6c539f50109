/*
 * Shows one inbox notice in full: badges and title, description, the facts of its record, the
 * requester of a workflow approval, and a bar with the actions it offers. The item arrives whole
 * in the route params and is not changed here; what does change, archived and busy, is state of
 * useNotificationActions, which also supplies the handlers for the buttons. Pressing an action
 * sends its type to run, which decides where it leads. Once archived turns true, the action bar
 * gives way to a line saying so.
 */
import Feather from '@expo/vector-icons/Feather';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import type { InboxItem } from '@/approvals/inbox/inboxRecords';
import type { FeatherName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { Button, Card } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { BottomActionBar, FloatingHeaderAction } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { formatRelativeTime } from '@/ui/time/dates';
import { keyInWords } from '@/ui/words';
import { InboxActionButton } from './InboxActionButton';
import { formatMoment, NotificationFacts, RequesterFacts } from './NotificationFacts';
import { lookOfType, PRIORITY_MARKS } from './notificationLook';
import { useNotificationActions } from './useNotificationActions';

/** One notice of the inbox in full, with what it asks for. */
export function NotificationDetailScreen() {
  // Nothing is loaded here: the notice is whatever the previous screen passed along. Absent params
  // give undefined.
  const item = useRouteParams('NotificationDetail')?.item;
  // Called before the check for a missing item, because React needs the same hooks in the same
  // order on each render. That is why the hook accepts undefined.
  const { archived, busy, run, viewRecord, archive, leave } = useNotificationActions(item);
  // The handler leave does not depend on the item, so this fallback still has a way back.
  if (!item)
    return (
      <NoticeScreen title="Notification" onBack={leave}>
        <Notice icon="file-tray-outline" title="Notification not found" />
      </NoticeScreen>
    );

  // A notice without context leaves entityType undefined, and the button below then reads "View
  // Details".
  const { entityType } = item.context ?? {};
  // The bar offers at most the first three actions, so of five the last two are not drawn. Their
  // type is the React key, so a type may occur once per notice. The length is compared with 0
  // because a bare 0 would be rendered as text outside a Text, which React Native rejects.
  return (
    <FloatingScreen
      title="Notification"
      onBack={leave}
      actions={<FloatingHeaderAction icon="archive-outline" label="Archive" onPress={archive} />}
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView {...scrollProps} contentContainerStyle={contentInset}>
            <View style={styles.body}>
              <Heading item={item} />
              {item.description ? (
                <Card>
                  <Text style={styles.description}>{item.description}</Text>
                </Card>
              ) : null}
              {item.context && <NotificationFacts context={item.context} />}
              {item.isWorkflowApproval && item.submittedBy && <RequesterFacts requester={item.submittedBy} />}
              <Button
                title={`View ${entityType ? keyInWords(entityType) : 'Details'}`}
                variant="secondary"
                onPress={viewRecord}
              />
              {archived && (
                <View style={styles.archived}>
                  <Feather name="archive" size={16} color={theme.colors.text.secondary} />
                  <Text style={styles.archivedText}>This notification has been archived</Text>
                </View>
              )}
            </View>
          </ScrollView>
          {!archived && item.actions.length > 0 && (
            <BottomActionBar>
              <View style={styles.actions}>
                {item.actions.slice(0, 3).map((action) => (
                  <InboxActionButton key={action.type} action={action} busy={busy} onPress={run} />
                ))}
              </View>
            </BottomActionBar>
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The priority badge comes first and carries its own background; the type badge has none and is
 * given white.
 */
function Heading({ item }: { item: InboxItem }) {
  // A priority that the table does not list gives undefined, and its badge is then left out.
  const priority = PRIORITY_MARKS[item.priority];
  // This lookup has a fallback, so the type badge is drawn for an unknown type too.
  const type = lookOfType(item.type);
  return (
    <View>
      <View style={styles.badges}>
        {priority && <Mark {...priority} />}
        <Mark {...type} background={colors.neutral.white} />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {item.title}
      </Text>
      <Text style={styles.time}>
        {formatRelativeTime(item.createdAt)} • {formatMoment(item.createdAt)}
      </Text>
    </View>
  );
}

/**
 * The fields match what the look tables hold, so a look can be spread straight into a Mark.
 */
interface MarkProps {
  label: string;
  color: string;
  background: string;
  icon: FeatherName;
}

function Mark({ label, color, background, icon }: MarkProps) {
  return (
    <View style={[styles.mark, { backgroundColor: background }]}>
      <Feather name={icon} size={13} color={color} />
      <Text style={[styles.markText, { color }]}>{label}</Text>
    </View>
  );
}

/**
 * Runs when the module loads, before a component is rendered, so Heading can use colors although
 * it stands above.
 */
const { colors, fontSize, fontWeight, spacing } = theme;
/**
 * Text that stands straight on the screen takes its colour from onGround; text on a card or on the
 * archived strip takes it from the theme's text colours.
 */
const styles = StyleSheet.create({
  body: { padding: spacing.md, gap: spacing.md },
  actions: { flexDirection: 'row', gap: spacing.sm },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs, marginBottom: spacing.sm },
  mark: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 5,
    borderRadius: theme.radius.sm,
  },
  markText: { fontSize: fontSize.xs, fontWeight: fontWeight.semibold },
  title: { fontSize: fontSize.xl, fontWeight: fontWeight.bold, lineHeight: 28, color: onGround.text },
  time: { marginTop: spacing.xxs, fontSize: 13, lineHeight: 18, color: onGround.hint },
  description: { fontSize: fontSize.base, lineHeight: 24, color: colors.text.primary },
  archived: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    padding: spacing.sm,
    borderRadius: theme.radius.md,
    backgroundColor: colors.neutral.card,
  },
  archivedText: { fontSize: fontSize.sm, color: colors.text.secondary },
});
