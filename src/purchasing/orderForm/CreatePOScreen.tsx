/*
 * Turns items picked from the queue into one purchase order. The outer component reads suppliers,
 * warehouses and tax settings together, works out the starting values and only then mounts the
 * inner form, which owns the edited state. The form derives the order's options from that state at
 * each render, and the same options feed the summary and the call that creates the order.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useAuth } from '@/app/signin/useAuth';
import { DateField } from '@/platform/dateField/DateField';
import { readTaxConfiguration } from '@/sales/checkout/checkoutReads';
import { currencyMark } from '@/ui/amounts/money';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DEEP_AMBER } from '@/ui/cards/inks';
import { Section } from '@/ui/cards/Panel';
import { NumberField } from '@/ui/fields/NumberField';
import { TextField } from '@/ui/fields/TextField';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { Button } from '@/ui/kit';
import { NotReady } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { formatPattern } from '@/ui/time/datePattern';
import { counted } from '@/ui/words';
import { OrderSums } from '../OrderSums';
import { Page } from '../Page';
import { type ManufacturingQueueItem, orderTotals } from '../queue/queueItems';
import { getWarehouseOptions } from '../receipts/receivableOrders';
import type { Named } from '../requests';
import { getSuppliers } from '../suppliers/suppliers';
import { Caution, OrderedItems, Selector } from './fields';
import { firstForm, inOrder, type OrderForm, optionsOf, PAYMENT_TERMS, USUAL_TAX_RATE } from './orderForm';
import { useCreateOrder } from './useCreateOrder';

const TITLE = 'Create Purchase Order';
/**
 * An empty string stands for "no warehouse chosen" inside the picker, because a null answer from
 * the sheet already means that nothing was picked. The form holds null instead, and the two are
 * converted where the field is drawn.
 */
const DEFAULT_WAREHOUSE = { value: '', label: 'Default warehouse' };
const DAY_PATTERN = 'dd MMM yyyy';
const SIDE_BY_SIDE = { flexDirection: 'row', gap: 10 } as const;

type Coded = Named & { code: string | null };

const optionOf = ({ id, name, code }: Coded) => ({ value: id, label: code ? `${name} (${code})` : name });

export function CreatePOScreen() {
  // Opened without parameters, the screen still draws: the list of items is empty, and the create
  // button stays disabled.
  const { items = [], preSelectedVendor } = useRouteParams('CreatePO') ?? {};
  const { companyId = '' } = useAuth();
  const leave = useLeaveScreen();
  // `Promise.all` fails as a whole when one of the three reads fails, so the form can't open with
  // one of its lists missing.
  const lists = useRead({
    question: ['purchasing', 'form', companyId],
    read: () =>
      Promise.all([getSuppliers(), getWarehouseOptions(companyId), readTaxConfiguration(companyId)]),
    fresh: true,
  });
  if (lists.status !== 'ready') {
    return (
      <Page title={TITLE} onBack={leave}>
        <NotReady read={lists} loading="Loading..." failedTitle="Could not load suppliers and warehouses" />
      </Page>
    );
  }
  const [suppliers, warehouses, tax] = lists.data;
  // A supplier who has been deleted since the sale can't be ordered from.
  const first = firstForm(items, preSelectedVendor, tenantToday());
  // An id that isn't in the list becomes null, which leaves the picker empty and the create button
  // disabled until a supplier is chosen.
  const supplierId = suppliers.find(({ id }) => id === first.supplierId)?.id ?? null;
  // The form takes `first` only on mounting, as the start of its state. The key joins the ids of
  // the items, so another selection mounts a new form, while a new render with the same items
  // keeps what the user has entered.
  return (
    <Form
      key={items.map(({ id }) => id).join()}
      {...{ items, suppliers, warehouses }}
      taxRate={tax?.tax_rate ?? USUAL_TAX_RATE}
      first={{ ...first, supplierId }}
    />
  );
}

interface FormProps {
  items: readonly ManufacturingQueueItem[];
  suppliers: Coded[];
  warehouses: Coded[];
  /**
   * One rate for the whole order; `optionsOf` copies it to each item under the item's id.
   */
  taxRate: number;
  first: OrderForm;
}

function Form({ items, suppliers, warehouses, taxRate, first }: FormProps) {
  const leave = useLeaveScreen();
  const numbers = useNumberFields();
  // `isCreated` keeps the button disabled after `saving` has ended, while the success alert is
  // still open over the form.
  const { create, saving, isCreated } = useCreateOrder(items);
  const [form, setForm] = useState(first);
  // Makes the setter for one field, typed by that field's value. It builds on the held state
  // rather than on the rendered `form`, so two changes in quick succession don't undo each other.
  const set =
    <Field extends keyof OrderForm>(field: Field) =>
    (value: OrderForm[Field]) =>
      setForm((held) => ({ ...held, [field]: value }));
  // The correction by `inOrder` goes into the options, not into the state. With an order date of
  // 10 May and an expected date of 8 May the options say 10 May, yet the state keeps 8 May, which
  // returns once the order date moves back to 8 May or earlier. The expected date field therefore
  // shows the value from the options.
  const options = optionsOf(inOrder(form), items, taxRate);
  const supplier = suppliers.find(({ id }) => id === form.supplierId)?.name;
  const withoutVendor = items.filter((item) => !item.supplier_id).length;
  // Only an item with a supplier of its own can disagree with the chosen one. For items of A, A
  // and nobody, choosing A gives no mismatch and choosing B does. This and the count above lead to
  // a caution but don't block the order.
  const isMismatch =
    !!form.supplierId && items.some((item) => item.supplier_id && item.supplier_id !== form.supplierId);
  // Shared by both cost fields. They report to the same `numbers`, so an unreadable entry in
  // either one disables the create button.
  const amount = {
    fields: numbers,
    prefix: currencyMark(),
    placeholder: '0',
    containerStyle: cardStyles.fill,
  };

  // Without items the summary is worked out from empty options, so shipping or a discount entered
  // meanwhile doesn't reach it.
  return (
    <Page
      title={TITLE}
      subtitle={`${counted(items.length, 'item')} from queue`}
      onBack={leave}
      footer={
        <Button
          size="lg"
          title={TITLE}
          loading={saving}
          disabled={!form.supplierId || !items.length || numbers.unreadable || isCreated}
          onPress={() => create(options, supplier ?? '')}
        />
      }
    >
      {withoutVendor > 0 && (
        <Caution
          title={`${withoutVendor} item(s) missing vendor`}
          text="Select a supplier below to assign to all items."
          color="#C2410C"
          background="#FFEDD5"
        />
      )}
      {isMismatch && (
        <Caution
          title="Vendor mismatch detected"
          text="Some items have different assigned vendors."
          color={DEEP_AMBER}
          background="#FEF3C7"
        />
      )}
      <Selector
        heading="SUPPLIER *"
        shown={supplier}
        placeholder="Select a supplier..."
        choice={{
          title: 'Select Supplier',
          message: suppliers.length ? undefined : 'No suppliers found',
          options: suppliers.map(optionOf),
          selected: form.supplierId,
        }}
        onChoose={set('supplierId')}
      />
      <Selector
        heading="DELIVERY WAREHOUSE"
        shown={warehouses.find(({ id }) => id === form.warehouseId)?.name ?? DEFAULT_WAREHOUSE.label}
        choice={{
          title: 'Select Warehouse',
          options: [DEFAULT_WAREHOUSE, ...warehouses.map(optionOf)],
          selected: form.warehouseId ?? '',
        }}
        onChoose={(id) => set('warehouseId')(id || null)}
      />
      <Section title="DATES">
        <DateField
          label="Order Date"
          value={form.orderDate}
          text={formatPattern(form.orderDate, DAY_PATTERN)}
          onChange={set('orderDate')}
        />
        <DateField
          label="Expected Delivery"
          placeholder="Not set"
          min={form.orderDate}
          value={options.expected_date ?? null}
          text={formatPattern(options.expected_date ?? null, DAY_PATTERN)}
          onChange={set('expectedDate')}
        />
      </Section>
      <Selector
        heading="PAYMENT TERMS"
        shown={PAYMENT_TERMS.find(({ value }) => value === form.termsDays)?.label}
        choice={{ title: 'Payment Terms', options: PAYMENT_TERMS, selected: form.termsDays }}
        onChoose={set('termsDays')}
      />
      <OrderedItems items={items} />
      <Section title="ADDITIONAL COSTS">
        <View style={SIDE_BY_SIDE}>
          <NumberField {...amount} label="Shipping Cost" value={form.shipping} onChange={set('shipping')} />
          <NumberField {...amount} label="Discount" value={form.discount} onChange={set('discount')} />
        </View>
      </Section>
      <Section title="SUMMARY">
        <OrderSums taxRate={taxRate} totals={orderTotals(items, items.length ? options : {})} />
      </Section>
      <Section title="NOTES">
        <TextField
          multiline
          accessibilityLabel="Notes"
          placeholder="Notes for the supplier..."
          value={form.notes}
          onChangeText={set('notes')}
        />
      </Section>
      <Section title="INTERNAL NOTES">
        <TextField
          multiline
          accessibilityLabel="Internal notes"
          placeholder="Internal notes (not visible to supplier)..."
          value={form.internalNotes}
          onChangeText={set('internalNotes')}
        />
      </Section>
    </Page>
  );
}
