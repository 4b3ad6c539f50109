/*
 * Draws the sheet on which a customer's visit is logged, and keeps no form state of its own. Each
 * field shows a value from `form` and hands changes to `edit`, so typed text comes back with the
 * next render. The search text also goes to `useCustomerSearch`, whose matches are offered until
 * one is picked. The chosen customer then takes the place of the search box, and the save button,
 * which runs `handleLogVisit`, becomes usable.
 */
import { Text } from 'react-native';
import { deviceToday } from '@/app/company/tenantClock';
import { DateField } from '@/platform/dateField/DateField';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { SearchField } from '@/ui/fields/SearchField';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { ChosenCustomer } from '../ChosenCustomer';
import { common } from '../commonStyles';
import { Matches } from '../Matches';
import { dateText } from '../sessions/wording';
import { useCustomerSearch } from '../useCustomerSearch';
import { VISIT_PURPOSES } from './purposes';
import type { VisitFormState } from './useVisitForm';

const PLACEHOLDER = 'Search customer by name or phone...';

export function LogVisitSheet({ companyId, state }: { companyId: string; state: VisitFormState }) {
  // `close`, used by the sheet's head, also drops the customer and the search text. The sheet's
  // own `onClose` only hides it, so both are still there when it opens again.
  const { form, edit, saving, handleLogVisit, close } = state;
  // Picking a customer empties the text, which is then below the two-character minimum, so no
  // search goes on behind the chosen name.
  const matches = useCustomerSearch(companyId, form.search, { columns: ['name', 'phone'], limit: 10 });
  // A null `day` shows as today, and picking today stores null again, so the date moves on if the
  // form is left open past midnight. Any other picked day stays fixed.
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
        <ChoiceChips
          options={VISIT_PURPOSES.map(({ key, label, color }) => ({ value: key, label, color }))}
          selected={form.purpose}
          onSelect={(purpose) => edit({ purpose })}
        />
        <DateField
          label="Visit Date"
          value={form.day ?? deviceToday()}
          text={dateText(form.day ?? deviceToday())}
          max={deviceToday()}
          onChange={(day) => edit({ day: day === deviceToday() ? null : day })}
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
