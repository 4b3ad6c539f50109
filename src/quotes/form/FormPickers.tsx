/*
 * Shows the search picker for whatever the form is choosing: a product or supplier for one line,
 * or the customer. The parent holds `picking`; a choice goes into the form or to the customer
 * callback, and `onClose` then tells the parent to end the picking. Product and supplier pickers
 * exist only while in use, so each starts afresh, whereas the customer picker stays mounted.
 */
import { StyleSheet, Text } from 'react-native';
import type { ProductOption } from '@/quotes/quoteRecords';
import { formatCurrency } from '@/ui/amounts/money';
import { theme } from '@/ui/theme';
import { dotted } from '@/ui/words';
import { defaultUnitPrice } from '../rules/discountLimits';
import {
  searchCustomersForQuote,
  searchProductsForQuote,
  searchSuppliersForQuote,
} from '../service/quotePickers';
import { fillLine, supplyLine } from './formLines';
import { OptionPicker } from './OptionPicker';
import type { QuoteForm } from './useQuoteForm';

/** What is being chosen: something for one line, or the customer. */
export type Picking = { kind: 'product' | 'supplier'; line: string } | { kind: 'customer' } | null;

interface FormPickersProps {
  companyId: string;
  form: QuoteForm;
  /**
   * For a product or supplier it also names the line that the choice goes to; null means that
   * nothing is being chosen.
   */
  picking: Picking;
  onCustomer: (customer: { id: string; name: string }) => void;
  onClose: () => void;
}

export function FormPickers({ companyId, form, picking, onCustomer, onClose }: FormPickersProps) {
  return (
    <>
      {picking?.kind === 'product' && (
        <OptionPicker
          open
          what="Product"
          placeholder="Search by name or SKU…"
          search={async (text) => {
            const found = await searchProductsForQuote(companyId, text);
            // Runs on each search, before the results are returned, so the form has been given the
            // products by the time one can be picked.
            form.rememberProducts(found);
            return found;
          }}
          describe={describeProduct}
          onPick={(product) => {
            // Without a product the line stays as it is, and the picker closes all the same.
            if (product) form.changeLine(picking.line, (line) => fillLine(line, product));
            onClose();
          }}
          onClose={onClose}
        />
      )}
      {picking?.kind === 'supplier' && (
        <OptionPicker
          open
          what="Supplier"
          placeholder="Search suppliers…"
          noneLabel="No supplier"
          search={(text) => searchSuppliersForQuote(companyId, text)}
          onPick={(supplier) => {
            // Passed on without a check for an empty choice, unlike the product and the customer,
            // so that "No supplier" reaches the line as well.
            form.changeLine(picking.line, (line) => supplyLine(line, supplier));
            onClose();
          }}
          onClose={onClose}
        />
      )}
      {/* Stays, and keeps its search text when it is closed without a choice. */}
      <OptionPicker
        open={picking?.kind === 'customer'}
        what="Customer"
        placeholder="Search customers…"
        search={(text) => searchCustomersForQuote(companyId, text)}
        describe={({ phone }) => ({ detail: phone })}
        onPick={(customer) => {
          // Closing follows in either case, but the parent hears of a customer only when there is
          // one.
          if (customer) onCustomer(customer);
          onClose();
        }}
        onClose={onClose}
      />
    </>
  );
}

/**
 * Joins the SKU and the supplier's name, leaves out whichever is missing, and shows a dash when
 * both are. The price is the default one from the discount rules.
 */
const describeProduct = (product: ProductOption) => ({
  detail: dotted(product.sku && `SKU: ${product.sku}`, product.supplier_name) || '—',
  trailing: <Text style={styles.price}>{formatCurrency(defaultUnitPrice(product))}</Text>,
});

const styles = StyleSheet.create({
  price: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
});
