import { Pressable, StyleSheet, Text, View } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/DateField';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { chosenState } from '@/ui/chosenState';
import { SearchField } from '@/ui/fields/SearchField';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { ChosenCustomer } from '../ChosenCustomer';
import { Matches } from '../Matches';
import { common } from '../parts';
import { useCustomerSearch } from '../useCustomerSearch';
import { VISIT_PURPOSES } from './purposes';
import type { VisitFormState } from './useVisitForm';

const PLACEHOLDER = 'Search customer by name or phone...';

export function LogVisitSheet({ companyId, state }: { companyId: string; state: VisitFormState }) {
  const { form, edit, saving, handleLogVisit, close } = state;
  const matches = useCustomerSearch(companyId, form.search, { columns: ['name', 'phone'], limit: 10 });
  return (
    <BottomSheet firm visible={form.open} onClose={() => edit({ open: false })}>
      <SheetHead title="Log Customer Visit" onClose={close} />
      <SheetBody>
        {form.customer ? (
          <ChosenCustomer name={form.customer.name} onClear={() => edit({ customer: null })} />
        ) : (
          <>
            <SearchField
              autoFocus
              accessibilityLabel={PLACEHOLDER}
              placeholder={PLACEHOLDER}
              value={form.search}
              searching={matches.search.searching}
              onChangeText={(search) => edit({ search })}
            />
            <Matches
              {...matches}
              maxHeight={150}
              describe={({ phone }) => phone || 'No phone'}
              onPick={(customer) => edit({ customer, search: '' })}
            />
          </>
        )}
        <Text style={common.detail}>Purpose</Text>
        <View style={styles.purposes}>
          {VISIT_PURPOSES.map(({ key, label, color }) => (
            <Pressable
              key={key}
              accessibilityRole="button"
              {...chosenState(key === form.purpose)}
              onPress={() => edit({ purpose: key })}
              style={[styles.purpose, key === form.purpose && { backgroundColor: color }]}
            >
              <Text style={[common.detail, key === form.purpose && styles.chosen]}>{label}</Text>
            </Pressable>
          ))}
        </View>
        <DateField
          label="Visit Date"
          value={form.day ?? deviceToday()}
          max={deviceToday()}
          // A browser lets a later day be typed.
          onChange={(day) => edit({ day: day < deviceToday() ? day : null })}
        />
        <TextField
          multiline
          label="Notes (optional)"
          placeholder="Any notes about this visit..."
          value={form.notes}
          onChangeText={(notes) => edit({ notes })}
        />
      </SheetBody>
      <Button
        title="Log Visit"
        size="lg"
        disabled={!form.customer}
        loading={saving}
        onPress={handleLogVisit}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  purposes: { flexDirection: 'row', flexWrap: 'wrap', gap: theme.spacing.xs },
  purpose: {
    justifyContent: 'center',
    height: 36,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: theme.colors.neutral.card,
  },
  chosen: { color: theme.colors.text.inverse },
});
