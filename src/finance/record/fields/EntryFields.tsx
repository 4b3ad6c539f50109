/*
 * Lays out the entry form below the category choice: the category itself, the business unit, the
 * party, amount, method, account, texts and a preview of the journal. It holds no state; values
 * are read from `entry` and edits go back through its functions, so the preview at the end follows
 * from the same entry as the fields above it. What the category asks for is left to `PartyFields`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { getTenantCurrency } from '@/app/company/tenantCurrency';
import { TextLink } from '@/ui/buttons/TextLink';
import { IconTile } from '@/ui/cards/IconTile';
import { Chip } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { TextField } from '@/ui/fields/TextField';
import { Card } from '@/ui/kit';
import { Banner } from '@/ui/notices/Banner';
import { theme } from '@/ui/theme';
import { accountsFor, PAYMENT_METHODS } from '../methods';
import { ACCOUNTS } from '../pickers';
import { JournalPreview } from './JournalPreview';
import { type FieldsProps, PartyFields } from './PartyFields';
import { ReferenceField } from './ReferenceField';
import { Section } from './Section';

/**
 * Marks the chosen chip among the business units and the payment methods.
 */
const BLUE = '#3B82F6';

/** The form, once its category is chosen. */
export function EntryFields({ entry, category, lists }: FieldsProps) {
  // The text fields pass `change` an object with their own key alone. The method, the account and
  // the business unit have their own functions on the entry instead.
  const { form, change, accounts, businessUnits } = entry;
  // Shown twice: in the amount's heading and as the prefix inside its field.
  const currency = getTenantCurrency();
  // The account field expects the result of a read, but the accounts are already at hand, so a
  // ready one is built in place; its `retry` does nothing because a retry is offered just for a
  // failed read. `rows` holds the full list while `offered` narrows the sheet to the payment
  // method, so a chosen account outside that selection can still be found and named in the field.
  // The business units' section is left out when there are none, and a unit with an empty code
  // shows its name.
  return (
    <>
      <Card style={styles.category}>
        <IconTile
          icon={`feather:${category.icon}`}
          color={category.color}
          background={category.bgColor}
          round
        />
        <Text style={styles.categoryName}>{category.label}</Text>
        <TextLink title="Change" color="#2563EB" onPress={entry.clearCategory} />
      </Card>
      {entry.unpaid && <Banner tone="warning" text={`Recorded like this, ${entry.unpaid} stays unpaid.`} />}
      {businessUnits.length > 0 && (
        <Section title="Business Unit">
          <ChoiceChips
            color={BLUE}
            options={businessUnits.map(({ id, code, name }) => ({ value: id, label: code || name }))}
            selected={entry.businessUnitId}
            onSelect={entry.setBusinessUnitId}
          />
        </Section>
      )}
      <PartyFields entry={entry} category={category} lists={lists} />
      <Section title={`Amount (${currency})`}>
        <TextField
          autoFocus
          accessibilityLabel="Amount"
          inputMode="decimal"
          prefix={currency}
          placeholder="0.00"
          style={styles.amount}
          value={form.amount}
          onChangeText={(amount) => change({ amount })}
        />
      </Section>
      <Section title="Payment Method">
        <View style={styles.methods}>
          {PAYMENT_METHODS.map((method) => (
            <Chip
              key={method.id}
              label={method.label}
              icon={`feather:${method.icon}`}
              color={BLUE}
              chosen={method.id === form.paymentMethod}
              onPress={() => entry.selectMethod(method)}
            />
          ))}
        </View>
      </Section>
      <ReferenceField
        title="Account (Cash/Bank) *"
        picker={ACCOUNTS}
        rows={{ status: 'ready', data: accounts, error: null, retry: () => {} }}
        offered={accountsFor(form.paymentMethod, accounts)}
        chosenId={form.accountId}
        onPick={({ id }) => entry.selectAccount(id)}
      />
      <Section title="Reference (Optional)">
        <TextField
          accessibilityLabel="Reference"
          placeholder="Invoice number, receipt ID, etc."
          value={form.reference}
          onChangeText={(reference) => change({ reference })}
        />
      </Section>
      <Section title="Description">
        <TextField
          multiline
          numberOfLines={3}
          accessibilityLabel="Description"
          placeholder="Transaction description"
          value={form.description}
          onChangeText={(description) => change({ description })}
        />
      </Section>
      <Section title="Accounting Impact" icon="book">
        <JournalPreview entry={entry} category={category} />
      </Section>
    </>
  );
}

/**
 * `flex: 1` on the category's name takes up the free width and so pushes "Change" to the right
 * edge.
 */
const styles = StyleSheet.create({
  methods: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  category: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  categoryName: { flex: 1, fontSize: 16, fontWeight: '600', color: theme.colors.text.primary },
  amount: { fontSize: 28, fontWeight: '700' },
});
