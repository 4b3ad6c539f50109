import { useMemo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAccess } from '@/app/access/access';
import { whyFailed } from '@/app/backend/failures';
import { useAppNavigation } from '@/app/navigation/navigation';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { onGround } from '@/ui/ink';
import { Button } from '@/ui/kit';
import { CommandListRow } from '../CommandListRow';
import { MessageCard } from '../MessageCard';
import type { PendingCounts } from './pendingCounts';
import { MY_TOOLS_GROUPS, myToolsCandidates } from './screenCatalog';
import { useAccessRefresh } from './useAccessRefresh';

/** Every screen that the role may start from here, with the work that waits behind it. */
export function MyToolsSection({ counts, onRetry }: { counts?: PendingCounts; onRetry?: () => void }) {
  const navigation = useAppNavigation();
  const { canView } = useAccess();
  const { error, loading } = useAccessRefresh();
  const groups = useMemo(() => {
    const permitted = myToolsCandidates().filter(({ id }) => canView(id));
    return MY_TOOLS_GROUPS.map((name) => ({
      name,
      tools: permitted.filter(({ group }) => group === name),
    })).filter(({ tools }) => tools.length > 0);
  }, [canView]);

  if (!error && groups.length === 0) return null;
  return (
    <View testID="my-tools" style={styles.section}>
      <SectionHeading capitals title="MY TOOLS" />
      {error ? (
        <MessageCard
          tone="failure"
          title="Could not load your access"
          text={whyFailed(error, 'This is a connection problem, not an empty list.')}
        >
          {onRetry && (
            <Button
              title="Retry"
              label="Retry loading your access"
              variant="danger"
              size="sm"
              loading={loading}
              onPress={onRetry}
            />
          )}
        </MessageCard>
      ) : (
        groups.map(({ name, tools }) => (
          <View key={name}>
            <Text accessibilityRole="header" style={styles.group}>
              {name}
            </Text>
            <View style={styles.panel}>
              {tools.map(({ route, label, description, icon, bg, fg }, index) => {
                const { pending = 0, urgent = 0 } = counts?.[route] ?? {};
                return (
                  <CommandListRow
                    key={route}
                    icon={icon}
                    iconBg={bg}
                    iconFg={fg}
                    title={label}
                    subtitle={description}
                    meta={pending > 0 ? `${pending} pending` : undefined}
                    metaTone={urgent > 0 ? 'urgent' : 'default'}
                    showDivider={index < tools.length - 1}
                    onPress={() => navigation.navigate(route as never)}
                  />
                );
              })}
            </View>
          </View>
        ))
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: 12, marginTop: 12 },
  group: { marginBottom: 6, paddingHorizontal: 4, fontSize: 13, fontWeight: '600', color: onGround.hint },
  panel: { borderRadius: 16, overflow: 'hidden' },
});
