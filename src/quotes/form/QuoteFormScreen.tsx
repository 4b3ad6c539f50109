/*
 * Puts the quote form together, for a new quote or for the one whose id the route carries. The
 * draft lives in `useQuoteForm`; the cards change it, and from the changed draft the discount
 * violations, the totals and the label of the save button are worked out again. The pickers open
 * through `picking`, which names what is chosen and, for a product or supplier, the line it is
 * for. Saving goes through `useSaveQuote`, whose open quotes and explanation appear as a card and
 * a sheet over the same form.
 */
import { useCallback, useMemo, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { BlockedActionSheet } from '@/quotes/BlockedActionSheet';
import { formatCurrency } from '@/ui/amounts/money';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { Loading } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';
import { BottomActionBar } from '@/ui/screen/FloatingHeader';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { checkDiscounts, type DiscountViolation } from './discountCheck';
import { CustomerCard, DeliveryCard, NotesField, ValidityCard } from './FormCards';
import { DiscountWarning, OpenQuotesCard } from './FormNotices';
import { FormPickers, type Picking } from './FormPickers';
import { newLine } from './formLines';
import { QuoteLineCard } from './QuoteLineCard';
import { linesOf, type QuoteDraft, totalsToStore, withCustomer } from './quoteDraft';
import { type QuoteForm, useQuoteForm } from './useQuoteForm';
import { useSaveQuote } from './useSaveQuote';

/** Creates a quote outside a showroom session, or edits an existing one. */
export function QuoteFormScreen() {
  // Undefined for a new quote. The titles and the label of the save button depend on this id, not
  // on whether a quote was loaded.
  const quoteId = useRouteParams('QuoteForm')?.quoteId;
  const { companyId = '' } = useAuth();
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const form = useQuoteForm(quoteId);
  const saving = useSaveQuote(form);
  // Null while no picker is open. A product or supplier comes with the key of its line, not its
  // position, so the choice still finds the line if others are removed.
  const [picking, setPicking] = useState<Picking>(null);
  const { draft, loaded, products, change, takeDraft } = form;
  // Without the loaded policy there is nothing to check against, so the list stays empty until
  // then. This hook has to stand above the early return for loading, since React needs the same
  // hooks in the same order on each render.
  const violations = useMemo(
    () => (loaded ? checkDiscounts(linesOf(draft), products, loaded).violations : []),
    [draft, products, loaded],
  );

  // Kept stable because it reaches the memoized line cards by way of `pickFor`. A new function on
  // each render would make all of them render again.
  const pick = useCallback(
    (next: Picking) => {
      takeDraft();
      // A line that is removed after a look into the catalogue would otherwise still have Android's cursor, and the form jump to its top.
      Keyboard.dismiss();
      setPicking(next);
    },
    [takeDraft],
  );
  // Serves both the customer card and the picker, so that either way the open quotes are forgotten
  // along with the customer they were shown for. The stored quote is passed on because going back
  // to its own customer brings back the stored delivery address.
  const chooseCustomer = (customer: QuoteDraft['customer']) => {
    change((before) => withCustomer(before, customer, loaded?.quote ?? null));
    saving.forgetOpenQuotes();
  };

  // Nothing below can run before this: the totals and the title read `loaded.quote`, which is null
  // for a new quote but needs `loaded` itself.
  if (!loaded) {
    return (
      <NoticeScreen title={quoteId ? 'Edit Quote' : 'New Quote'} onBack={leave}>
        <Loading label="Loading…" />
      </NoticeScreen>
    );
  }
  return (
    <FloatingScreen
      title={quoteId ? `Edit ${loaded.quote?.quote_number || 'Quote'}` : 'New Quote'}
      subtitle={quoteId ? 'Update items and details' : 'Create a quote directly'}
      onBack={leave}
    >
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            keyboardShouldPersistTaps="handled"
            // The form closes after a save, and edits made meanwhile would be lost.
            pointerEvents={saving.saving ? 'none' : 'auto'}
            contentContainerStyle={[
              styles.cards,
              { ...contentInset, paddingTop: contentInset.paddingTop + 12 },
            ]}
          >
            <CustomerCard
              customer={draft.customer}
              onPick={() => pick({ kind: 'customer' })}
              onChoose={chooseCustomer}
            />
            <ItemsCard form={form} violations={violations} onPick={pick} />
            <DiscountWarning violations={violations} />
            <DeliveryCard draft={draft} change={change} />
            <ValidityCard draft={draft} change={change} />
            <NotesField draft={draft} change={change} />
          </ScrollView>
          <OpenQuotesCard
            quotes={saving.openQuotes}
            onOpen={(id) => navigation.navigate('QuoteDetail', { quoteId: id })}
            onContinue={() => void saving.continueAnyway()}
          />
          <SaveBar
            totals={totalsToStore(draft, loaded.quote)}
            label={saveLabel(!!quoteId, violations.length > 0)}
            disabled={!draft.lines.length}
            saving={saving.saving}
            onSave={() => void saving.save()}
          />
          <FormPickers
            companyId={companyId}
            form={form}
            picking={picking}
            onCustomer={chooseCustomer}
            onClose={() => setPicking(null)}
          />
          <BlockedActionSheet
            explanation={saving.explanation}
            onClose={saving.closeExplanation}
            onNavigate={(...target) => navigation.navigate(...target)}
          />
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * The need for an approval goes before the plain labels: an edit with a violation reads "Save —
 * Needs Approval", one without reads "Save Changes". A discount that an earlier approval still
 * covers gives no violation, and so the plain label.
 */
function saveLabel(editing: boolean, needsApproval: boolean) {
  if (needsApproval) return `${editing ? 'Save' : 'Create'} — Needs Approval`;
  return editing ? 'Save Changes' : 'Create Quote';
}

interface ItemsCardProps {
  form: QuoteForm;
  /**
   * Each `index` is a position in `form.draft.lines`, counted from 0, so both must come from the
   * same draft.
   */
  violations: readonly DiscountViolation[];
  onPick: (picking: Picking) => void;
}

/**
 * Violations are matched by position, but React identifies the cards by `row.key`. When a line is
 * removed, the positions behind it shift while their cards keep their keys, and with them any
 * number that is still being typed.
 */
function ItemsCard({ form, violations, onPick }: ItemsCardProps) {
  const { lines } = form.draft;
  // One function for all cards, which each card calls with its own key. An inline function for
  // each row would undo the `memo` of the cards.
  const pickFor = useCallback(
    (kind: 'product' | 'supplier', line: string) => onPick({ kind, line }),
    [onPick],
  );
  return (
    <DetailCard
      title={`Items (${lines.length})`}
      action={
        <Button title="Add Item" size="sm" variant="secondary" onPress={() => form.addLine(newLine())} />
      }
    >
      {!lines.length && <Text style={styles.hint}>No items yet — tap Add Item to start</Text>}
      {lines.map((row, position) => (
        <QuoteLineCard
          key={row.key}
          row={row}
          overLimit={violations.some(({ index }) => index === position)}
          openField={form.openField}
          holdSave={form.numbers.hold}
          onChange={form.changeLine}
          onRemove={form.removeLine}
          onPick={pickFor}
        />
      ))}
    </DetailCard>
  );
}

interface SaveBarProps {
  totals: ReturnType<typeof totalsToStore>;
  label: string;
  /**
   * True while the quote has no lines. A running save blocks the button separately, through
   * `saving`.
   */
  disabled: boolean;
  saving: boolean;
  onSave: () => void;
}

/**
 * The discount is already taken off the grand total, hence "incl.": goods of 210 with tax, 30
 * freight and 20 discount show 220 and, below it, the 20. The row is left out when there is no
 * discount.
 */
function SaveBar({ totals, label, disabled, saving, onSave }: SaveBarProps) {
  return (
    <BottomActionBar>
      {/* Side by side, so that the bar stays below the assistant's button, which would cover the total. */}
      <View style={styles.bar}>
        <View>
          <Text style={styles.hint}>Grand Total</Text>
          <Text style={styles.grand}>{formatCurrency(totals.grand_total)}</Text>
          {totals.discount_amount > 0 && (
            <Text style={styles.discount}>incl. −{formatCurrency(totals.discount_amount)} discount</Text>
          )}
        </View>
        <Button
          title={label}
          size="lg"
          disabled={disabled || saving}
          loading={saving}
          onPress={onSave}
          style={styles.save}
        />
      </View>
    </BottomActionBar>
  );
}

const styles = StyleSheet.create({
  cards: { gap: 12, paddingHorizontal: 16 },
  hint: { fontSize: 13, color: theme.colors.text.secondary },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grand: { fontSize: 18, fontWeight: theme.fontWeight.bold, color: theme.colors.text.primary },
  discount: { fontSize: 12, color: theme.colors.semantic.danger },
  save: { flex: 1, paddingHorizontal: theme.spacing.xs },
});
