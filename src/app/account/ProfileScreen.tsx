/*
 * Lays out the employee's profile page as an identity header followed by cards of rows. The
 * account data comes from `useAuth`, and `useAccess` decides which employment rows appear. Rows
 * lead to other screens, to outside links or to the sign-out question, while the authority card
 * does its own reading. Pulling the page down repeats that reading through the key the card
 * exports.
 */
import { RefreshControl, ScrollView, StyleSheet, Text, View } from 'react-native';
import { appVersion } from '@/platform/build';
import { LookBadge } from '@/ui/cards/LookBadge';
import { readAgain } from '@/ui/read/readAgain';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import { useAccess } from '../access/access';
import { useAppNavigation } from '../navigation/navigation';
import { useAuth } from '../signin/useAuth';
import { AUTHORITY_KEY, MyAuthoritySection } from './MyAuthoritySection';
import { openHelp, openPrivacyPolicy, openTerms } from './outsideLinks';
import { Row, RowSymbol, Section } from './Section';
import { useSignOut } from './useSignOut';

/**
 * Rows of the employment card, in the order they appear. `as const` keeps each route as its
 * literal name instead of a plain string, so `canView` and `navigate` receive exact route names. A
 * new entry needs a route that both accept.
 */
const EMPLOYMENT = [
  { route: 'Punch', symbol: '🕒', label: 'Punch In/Out' },
  { route: 'MySchedule', symbol: '📆', label: 'My Schedule' },
  { route: 'Payslip', symbol: '💵', label: 'Payslip' },
  { route: 'LeaveApply', symbol: '📝', label: 'Apply for Leave' },
  { route: 'LeaveList', symbol: '🗓️', label: 'My Leaves' },
  { route: 'AttendanceHistory', symbol: '⏱️', label: 'Attendance' },
] as const;

/** The employee's own page: their account, their role and its rights, their employment, and sign-out. */
export function ProfileScreen() {
  const { navigate } = useAppNavigation();
  // Either may be absent while the page is drawn, so the texts taken from them have fallbacks.
  // Those with `||` also replace an empty string, while those with `??` replace only null and
  // undefined.
  const { user, tenant } = useAuth();
  const { canView } = useAccess();
  // While `signingOut` is true the sign-out row changes its label and is disabled, so it cannot be
  // pressed a second time.
  const { askToSignOut, signingOut } = useSignOut();
  // Only the authority key is handed over here; the user and tenant shown on the page are not part
  // of this refresh. `reading` drives the spinner.
  const [refresh, reading] = useSingleRun(() => readAgain(AUTHORITY_KEY));
  // Keeps the routes this employee may view. If none remain, the whole card is left out below,
  // heading included.
  const employment = EMPLOYMENT.filter(({ route }) => canView(route));
  // Worked out once because the header and the Role row both show it and must agree.
  const role = user?.role || 'Team Member';

  // The top inset is given to the header and to the refresh spinner instead of the scroll content,
  // so only the bottom inset is set on the container. Adding the top inset there as well would
  // count it twice. The sign-out row passes `end={null}` because `Row` draws its chevron only when
  // `end` is undefined; null therefore means nothing at the right end.
  return (
    <FloatingScreen title="" tabScreen>
      {({ scrollProps, contentInset }) => (
        <ScrollView
          {...scrollProps}
          contentContainerStyle={{ paddingBottom: contentInset.paddingBottom }}
          refreshControl={
            <RefreshControl
              refreshing={reading}
              onRefresh={refresh}
              progressViewOffset={contentInset.paddingTop}
            />
          }
        >
          <Identity
            name={user?.name || 'User'}
            role={role}
            active={user?.isActive}
            top={contentInset.paddingTop}
          />
          <View style={styles.sections}>
            <Section title="Role & Scope">
              <Row icon={<RowSymbol>👤</RowSymbol>} label="Role" value={role} />
              <Row
                icon={<RowSymbol>🏢</RowSymbol>}
                label="Company"
                value={tenant?.company_name || tenant?.name || 'Company'}
              />
              <Row
                icon={<RowSymbol>🗂️</RowSymbol>}
                label="Mobile Workspace"
                onPress={() => navigate('MobileWorkspace')}
              />
            </Section>

            {employment.length > 0 && (
              <Section title="My Employment">
                {employment.map(({ route, symbol, label }) => (
                  <Row
                    key={route}
                    icon={<RowSymbol>{symbol}</RowSymbol>}
                    label={label}
                    onPress={() => navigate(route)}
                  />
                ))}
              </Section>
            )}

            <MyAuthoritySection />

            <Section title="Contact Information">
              <Row icon={<RowSymbol>📧</RowSymbol>} label="EMAIL" value={user?.email ?? ''} />
              <Row icon={<RowSymbol>📱</RowSymbol>} label="PHONE" value={user?.phone ?? ''} />
            </Section>

            <Section title="App & Preferences">
              <Row icon={<RowSymbol>💱</RowSymbol>} label="Currency" value={tenant?.currency ?? 'Not set'} />
              <Row
                icon={<RowSymbol>⚙️</RowSymbol>}
                label="All Settings"
                onPress={() => navigate('Settings')}
              />
            </Section>

            <Section title="About">
              <Row label="Version" value={appVersion ?? 'Unknown'} />
              <Row icon={<RowSymbol>❓</RowSymbol>} label="Help & Support" onPress={() => void openHelp()} />
              <Row
                icon={<RowSymbol>🛡️</RowSymbol>}
                label="Privacy Policy"
                onPress={() => void openPrivacyPolicy()}
              />
              <Row
                icon={<RowSymbol>📄</RowSymbol>}
                label="Terms of Service"
                onPress={() => void openTerms()}
              />
              <Row
                icon={<RowSymbol>🚪</RowSymbol>}
                label={signingOut ? 'Signing Out...' : 'Sign Out'}
                end={null}
                danger
                disabled={signingOut}
                onPress={askToSignOut}
              />
              <Row
                icon={<RowSymbol>🗑️</RowSymbol>}
                label="Delete Account"
                danger
                onPress={() => navigate('DeleteAccount')}
              />
            </Section>
          </View>
        </ScrollView>
      )}
    </FloatingScreen>
  );
}

interface IdentityProps {
  name: string;
  role: string;
  /**
   * Has three states: true and false each show their badge, and undefined shows none, so an
   * unknown status is not presented as inactive.
   */
  active?: boolean;
  /**
   * Height to keep free above the avatar, taken from the screen's top inset; the header adds 4 to
   * it.
   */
  top: number;
}

const ACTIVE = { label: 'Active', color: '#15803D', background: '#DCFCE7' };
const INACTIVE = { label: 'Inactive', color: '#475569', background: '#E2E8F0' };

/**
 * Draws the avatar, name, role and optional status badge. The font of the initials shrinks as they
 * grow in number: two would give 60 / 2 = 30 and are capped at 26, three get 20 and five get 12.
 */
function Identity({ name, role, active, top }: IdentityProps) {
  // Takes the first character of each word, so "Anna Maria Berg" gives "AMB". Doubled spaces
  // produce empty words, whose `charAt(0)` is an empty string and adds nothing. With no initials
  // at all, the division below yields Infinity and the cap of 26 applies.
  const initials = name
    .split(' ')
    .map((word) => word.charAt(0))
    .join('');
  return (
    <View style={[styles.identity, { paddingTop: top + 4 }]}>
      <View style={styles.avatar}>
        <Text style={[styles.initials, { fontSize: Math.min(26, 60 / initials.length) }]}>{initials}</Text>
      </View>
      <Text style={styles.name}>{name}</Text>
      <Text style={styles.role}>{role}</Text>
      {active === undefined ? null : (
        <View style={styles.chip}>
          <LookBadge look={active ? ACTIVE : INACTIVE} />
        </View>
      )}
    </View>
  );
}

/**
 * The avatar's radius of 38 is half its 76 side, which makes it a circle; change the three numbers
 * together. The white texts carry no background of their own and rely on a dark one behind the
 * header.
 */
const styles = StyleSheet.create({
  identity: {
    alignItems: 'center',
    paddingBottom: theme.spacing.xs,
    paddingHorizontal: theme.spacing.xl,
  },
  avatar: {
    width: 76,
    height: 76,
    borderRadius: 38,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: '#DDB767',
    backgroundColor: '#0C4830',
  },
  initials: { fontWeight: '700', color: '#FFFFFF' },
  name: { marginTop: 12, fontSize: 21, fontWeight: '700', color: '#FFFFFF', textAlign: 'center' },
  role: { marginTop: 2, fontSize: 14, color: 'rgba(255,255,255,0.72)', textAlign: 'center' },
  chip: { marginTop: 12 },
  sections: { padding: theme.spacing.md, gap: theme.spacing.lg },
});
