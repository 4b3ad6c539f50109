/*
 * Lists customers under a header that holds the salesperson choice, the search field and the two
 * ways to start without a listed customer. The salesperson choice lives here as state and goes
 * along with a start from a row, the walk-in action or the form for a new customer. The hook
 * behind start creates the session, tells the outcome in an alert and leaves the screen when that
 * alert is confirmed. If the customer turns out to have an open session, the alert offers a new
 * visit, which brings up the prompt for a reason.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { choose } from '@/ui/asking/ChoiceSheet';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { SearchField } from '@/ui/fields/SearchField';
import { onGround } from '@/ui/ink';
import { LoadFailed, Loading } from '@/ui/notices/Notice';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { BusyOverlay } from './BusyOverlay';
import { ActionRow, CustomerRow } from './CustomerRows';
import { RevisitPrompt } from './RevisitPrompt';
import { useStartSession } from './useStartSession';
import { useVisitPicks } from './useVisitPicks';
import type { Salesperson } from './visitPicks';

/** Opens a showroom session: for a known, a new or a walk-in customer, for oneself or for a colleague. */
export function CustomerSelectScreen() {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  // The list switches by the length of the typed text: "a" still shows the recent customers, "an"
  // shows search results. The heading and the text for an empty list follow the same switch
  // through picks.searching.
  const picks = useVisitPicks();
  // Null stands for the signed-in employee. Choosing one's own name from the list comes to the
  // same, because the start compares user ids before it treats the choice as a colleague.
  const [salesperson, setSalesperson] = useState<Salesperson | null>(null);
  // While starting is true the rows and actions are disabled or busy and an overlay covers the
  // screen. revisitOf is set only between choosing a new visit in the alert and answering or
  // cancelling the prompt.
  const { start, starting, revisitOf, cancelRevisit, startRevisit } = useStartSession();

  // The callback keeps the salesperson chosen at the moment of the press, so the new customer's
  // session goes to that person once the form reports back.
  const createCustomer = () =>
    navigation.navigate('CustomerCreate', {
      onCustomerCreated: (customer) => start({ customer, salesperson }),
    });

  // The header is passed as an element, not as an inline component, so the search field stays
  // mounted and keeps its focus while typing renders the screen again. The empty list checks the
  // error first, then loading, so a failed read is not reported as "No customers found".
  return (
    <View style={styles.root}>
      <FloatingScreen title="Select Customer" onBack={leave}>
        {({ scrollProps, contentInset }) => (
          <FlatList
            {...scrollProps}
            data={picks.customers}
            keyExtractor={(customer) => customer.id}
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={[styles.content, contentInset]}
            renderItem={({ item }) => (
              <CustomerRow
                customer={item}
                disabled={starting}
                onPress={() => start({ customer: item, salesperson })}
              />
            )}
            ListHeaderComponent={
              <View style={styles.head}>
                {picks.salespeople?.length !== 0 && (
                  <SessionFor chosen={salesperson} people={picks.salespeople} onChoose={setSalesperson} />
                )}
                <SearchField
                  accessibilityLabel="Search customers"
                  placeholder="Search by name, phone, or email..."
                  value={picks.text}
                  onChangeText={picks.setText}
                  searching={picks.searchRunning}
                />
                <ActionRow
                  icon="walk-outline"
                  title="Walk-in Customer"
                  hint="Start session without customer details"
                  busy={starting}
                  onPress={() => start({ salesperson })}
                />
                <ActionRow
                  icon="person-add-outline"
                  title="Create New Customer"
                  hint="Register a new customer with details"
                  disabled={starting}
                  onPress={createCustomer}
                />
                <SectionHeading
                  title={picks.searching ? `Search Results (${picks.customers.length})` : 'Recent Customers'}
                />
              </View>
            }
            ListEmptyComponent={
              picks.error ? (
                <LoadFailed error={picks.error} onRetry={picks.retry} />
              ) : picks.loading ? (
                <Loading label="Loading customers..." />
              ) : (
                <Text style={styles.empty}>
                  {picks.searching ? 'No customers found' : 'No recent customers'}
                </Text>
              )
            }
          />
        )}
      </FloatingScreen>
      {starting && <BusyOverlay label="Creating session..." />}
      {revisitOf && (
        <RevisitPrompt customerName={revisitOf.name} onCancel={cancelRevisit} onStart={startRevisit} />
      )}
    </View>
  );
}

interface SessionForProps {
  chosen: Salesperson | null;
  /**
   * Null while the salespeople are being read; the row is then visible but does nothing when
   * pressed. An empty array hides the row altogether.
   */
  people: Salesperson[] | null;
  onChoose: (salesperson: Salesperson | null) => void;
}

function SessionFor({ chosen, people, onChoose }: SessionForProps) {
  const name = chosen?.name ?? 'Myself';
  const pick = async () => {
    if (!people) return;
    const worker = await choose({
      title: 'Start this session for',
      options: [
        { label: 'Myself', value: '' },
        ...people.map(({ name, worker_id }) => ({ label: name, value: worker_id })),
      ],
      selected: chosen?.worker_id ?? '',
    });
    // A null answer leaves the choice as it was. An answer that matches no worker_id becomes null,
    // which is how "Myself" gets back to the signed-in employee.
    if (worker !== null) onChoose(people.find(({ worker_id }) => worker_id === worker) ?? null);
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`Session for ${name}`}
      onPress={() => void pick()}
      style={({ pressed }) => [styles.sessionFor, pressed && styles.pressed]}
    >
      <Text style={styles.sessionForLabel}>Session for</Text>
      <Text style={styles.sessionForName}>{name}</Text>
      <Ionicons name="chevron-down" size={16} color={onGround.hint} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  root: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: theme.spacing.md },
  head: { gap: theme.spacing.sm, paddingVertical: theme.spacing.md },
  empty: {
    paddingVertical: theme.spacing.xl,
    textAlign: 'center',
    fontSize: theme.fontSize.sm,
    color: onGround.hint,
  },
  sessionFor: { flexDirection: 'row', alignItems: 'center', gap: theme.spacing.xs, minHeight: 40 },
  sessionForLabel: { fontSize: theme.fontSize.sm, color: onGround.hint },
  sessionForName: {
    flexShrink: 1,
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: onGround.text,
  },
  pressed: { opacity: 0.6 },
});
