/*
 * Shows the pickers that the chosen category calls for: customer, sales order, supplier, employee
 * or expense category. A picked row goes through `take` and the matching `with…` function, which
 * makes the next form from the previous one.
 */
import type { PaymentCategory } from '../categories';
import {
  asksForCustomer,
  type RecordPaymentForm,
  withCustomer,
  withEmployee,
  withExpenseCategory,
  withOrder,
  withSupplier,
} from '../form';
import { CUSTOMERS, EMPLOYEES, EXPENSE_CATEGORIES, ORDERS, SUPPLIERS } from '../pickers';
import type { EntryState } from '../useEntry';
import type { PickerLists } from '../useReferences';
import { ReferenceField } from './ReferenceField';

export interface FieldsProps {
  entry: EntryState;
  category: PaymentCategory;
  lists: PickerLists;
}

/** From whom, to whom or for what: whichever the category asks. */
export function PartyFields({ entry, category, lists }: FieldsProps) {
  const { form, setForm } = entry;
  // Used just by the customer, supplier and employee fields, so a category without a party label
  // doesn't show it.
  const party = `${category.partyLabel} *`;
  // Turns a function of form and row into an `onPick` handler. The updater form of `setForm` works
  // on the latest form, not on the one of this render. The comma in `<Row,>` keeps TSX from
  // reading it as a tag.
  const take =
    <Row,>(withRow: (form: RecordPaymentForm, row: Row) => RecordPaymentForm) =>
    (row: Row) =>
      setForm((before) => withRow(before, row));
  // An order's row is looked up by the invoice's id where the form has one, and by the order's id
  // otherwise: order 'o1' with invoice 'i7' gives 'i7', and no order gives ''.
  return (
    <>
      {asksForCustomer(form) && (
        <ReferenceField
          title={party}
          hint={category.partyHint}
          picker={CUSTOMERS}
          rows={lists.customers}
          chosenId={form.customerId}
          onPick={take(withCustomer)}
        />
      )}
      {entry.offersOrders && (
        <ReferenceField
          title="Sales Order (Optional)"
          hint={form.invoiceId ? undefined : 'Without one, no invoice is paid'}
          picker={ORDERS}
          rows={entry.orders}
          chosenId={form.salesOrderId && (form.invoiceId || form.salesOrderId)}
          onPick={take(withOrder)}
        />
      )}
      {category.requiresSupplier && (
        <ReferenceField
          title={party}
          hint={form.vendorBillId ? undefined : category.partyHint}
          picker={SUPPLIERS}
          rows={lists.suppliers}
          chosenId={form.supplierId}
          onPick={take(withSupplier)}
        />
      )}
      {category.requiresEmployee && (
        <ReferenceField
          title={party}
          picker={EMPLOYEES}
          rows={lists.employees}
          chosenId={form.employeeId}
          onPick={take(withEmployee)}
        />
      )}
      {category.requiresExpenseCategory && (
        <ReferenceField
          title="Expense Category *"
          picker={EXPENSE_CATEGORIES}
          rows={lists.expenseCategories}
          chosenId={form.expenseCategoryId}
          onPick={take(withExpenseCategory)}
        />
      )}
    </>
  );
}
