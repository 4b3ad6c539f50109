/*
 * Switches between two forms: a search field with its matches, or the chosen customer with a hint
 * about earlier visits. The text, the matches and the choice live in assigning. Picking a match,
 * creating a customer and clearing the choice all go through handleSelectCustomer, the last with
 * null.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { RevisitBadge } from '@/customers/visits/RevisitBadge';
import { IconButton } from '@/ui/buttons/IconButton';
import { TextField } from '@/ui/fields/TextField';
import { onGround } from '@/ui/ink';
import { Interrupted } from '@/ui/notices/Interrupted';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import { ChosenCustomer } from '../ChosenCustomer';
import { common } from '../commonStyles';
import { Matches } from '../Matches';
import type { Assigning } from './useAssignment';

const { brand, text: ink } = theme.colors;
/**
 * Also the field's accessible name, as no visible label stands beside it.
 */
const PLACEHOLDER = 'Search customer by name or phone...';

/** The search for the customer at the desk, or the one who was found. */
export function CustomerBox({ assigning, onSearch }: { assigning: Assigning; onSearch: () => void }) {
  // Called before the early return below, since hooks must run in the same order whether or not a
  // customer is chosen.
  const navigation = useAppNavigation();
  const { customer, profile, text, setText, matches, handleSelectCustomer } = assigning;

  if (customer)
    return (
      <>
        <ChosenCustomer
          name={customer.name}
          phone={customer.phone}
          onClear={() => handleSelectCustomer(null)}
        />
        <RevisitHint profile={profile} />
      </>
    );

  // Stands at the end of the field and gives way to the spinner while a search runs. The create
  // screen receives handleSelectCustomer as its callback, so a new customer is chosen in the same
  // way as a found one.
  const add = (
    <IconButton
      small
      icon="person-add"
      label="Add customer"
      color={brand.primary}
      onPress={() =>
        navigation.navigate('CustomerCreate', {
          suppressVisitLog: true,
          onCustomerCreated: handleSelectCustomer,
        })
      }
    />
  );
  // Focusing the field calls onSearch, which AssignTab uses to read the members again before
  // anybody is picked. In the matches, || lets an empty phone fall back to the email, as a missing
  // one does.
  return (
    <>
      <TextField
        fitHint
        accessibilityLabel={PLACEHOLDER}
        placeholder={PLACEHOLDER}
        autoCorrect={false}
        value={text}
        onChangeText={setText}
        onFocus={onSearch}
        leading={<Ionicons name="search" size={18} color={ink.muted} />}
        trailing={matches.search.searching ? <ActivityIndicator size="small" color={brand.primary} /> : add}
      />
      <Matches {...matches} describe={({ phone, email }) => phone || email} onPick={handleSelectCustomer} />
    </>
  );
}

function RevisitHint({ profile: { data, error, retry } }: Pick<Assigning, 'profile'>) {
  // The failure takes the hint's place only when there is nothing to show. If a later read fails,
  // the visits already read stay.
  if (!data && error) return <Interrupted flush error={error} stale={false} onRetry={retry} />;
  // The row keeps its height while the visits are being read, so that the cards below don't move while somebody taps them.
  return (
    <View style={[common.wrap, styles.hint]}>
      {data && (
        <RevisitBadge
          isRevisit={data.is_revisit}
          visitNumber={data.visit_number}
          daysSinceLastVisit={data.days_since_last_visit}
        />
      )}
      {data?.prior_active_session_today && (
        <Text style={styles.active}>{dotted('Active session today', data.previous_salesman_name)}</Text>
      )}
    </View>
  );
}

/**
 * A minimum, not a fixed height, so the badge and the note about today's session can wrap onto two
 * rows.
 */
const styles = StyleSheet.create({
  hint: { minHeight: 24 },
  active: { fontSize: theme.fontSize.sm, fontWeight: theme.fontWeight.medium, color: onGround.warning },
});
