/*
 * Shows the role, company, dashboard template and tabs as the store and the sign-in hold them,
 * without starting a read of its own. What it says about the dashboard turns on
 * `dashboardPersonaId`: without one, the template is marked as assumed and an explanation follows.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { IconName } from '@/ui/iconName';
import { onGround } from '@/ui/ink';
import { Banner } from '@/ui/notices/Banner';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { useLeaveScreen } from '../navigation/useLeaveScreen';
import { useAuth } from '../signin/useAuth';
import { useAppSelector } from '../store';
import { Row, RowIcon, Section } from './Section';

/**
 * Marks a template that is only assumed; a configured one keeps the usual colour of the row.
 */
const AMBER = '#B45309';

/** Explains how the employee's workspace is arranged. It shows what the app holds and changes nothing. */
export function MobileWorkspaceScreen() {
  const leave = useLeaveScreen();
  const { user, tenant } = useAuth();
  // Selects the whole slice, so the screen renders again whenever any part of it changes, also
  // while a read is running.
  const { tabs, dashboardPersonaId, dashboardPersonaName } = useAppSelector(
    (state) => state.navigationConfig,
  );
  // The id decides, not the name. An id without a name gives "Configured"; neither id nor name
  // gives "Assumed (assumed from role title)"; a name without an id still gets the addition in
  // brackets.
  const template = dashboardPersonaId
    ? dashboardPersonaName || 'Configured'
    : `${dashboardPersonaName || 'Assumed'} (assumed from role title)`;

  // The tabs are numbered from 1 in the order of the store, and their names are the keys, so they
  // must be unique. An empty list is what the slice starts with, before a config read has settled.
  // The cast to `IconName` is not checked: the compiler won't notice a tab whose icon doesn't
  // exist.
  return (
    <FloatingScreen title="Mobile Workspace" onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <ScrollView {...scrollProps} contentContainerStyle={contentInset}>
          <View style={styles.content}>
            <Banner
              tone="success"
              icon="shield-checkmark-outline"
              text="This controls how your workspace is presented — never what you are allowed to do. Capabilities and authority come from your governed role profile, and every action is re-checked by the runtime."
            />

            <Section title="ROLE CONTEXT">
              <Row label="Role" value={user?.role ?? '—'} />
              <Row label="Company" value={tenant?.name ?? '—'} />
              <Row
                label="Dashboard template"
                value={template}
                valueColor={dashboardPersonaId ? undefined : AMBER}
              />
              {!dashboardPersonaId && (
                <Text style={styles.guess}>
                  No dashboard is configured for this role yet — the layout is a guess. An admin sets the real
                  one in Settings → Mobile Workspace on the web.
                </Text>
              )}
            </Section>

            <Section title="WORKSPACE TABS">
              {tabs.length === 0 && <Row label="No tabs configured — defaults apply." />}
              {tabs.map((tab, index) => (
                <Row
                  key={tab.name}
                  position={index + 1}
                  icon={<RowIcon name={tab.icon as IconName} />}
                  label={tab.label}
                />
              ))}
            </Section>

            <Text style={styles.closing}>
              What appears INSIDE each tab — your Mission, work queue, and available actions — is derived by
              the Work Runtime from your role profile, not configured here.
            </Text>
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

/**
 * The larger bottom padding leaves room to scroll the closing text clear of the lower edge.
 */
const styles = StyleSheet.create({
  content: { padding: theme.spacing.md, paddingBottom: 80, gap: theme.spacing.lg },
  guess: {
    paddingHorizontal: 14,
    paddingVertical: theme.spacing.sm,
    fontSize: 13,
    lineHeight: 19,
    color: '#92400E',
    backgroundColor: '#FFFBEB',
  },
  closing: {
    paddingHorizontal: theme.spacing.xxs,
    fontSize: 13,
    lineHeight: 19,
    color: onGround.hint,
  },
});
