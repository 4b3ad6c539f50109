/*
 * Gathers what the checkout screen shows and edits into one object, and turns it into the terms of
 * a quote. The cart's lines and totals come from the route's parameters; the customer starts from
 * them too, but then lives in state. The customer's id drives the delivery details, the tax feeds
 * both the rate of each line and the grand total, and all of it ends up in the terms handed to
 * `useCreateQuote`.
 */
import { useMemo, useState } from 'react';
import { getCurrentCompanyId } from '@/app/backend/client';
import { localDate, shiftIsoDate, tenantToday } from '@/app/company/tenantClock';
import { useAppNavigation, useRouteParams } from '@/app/navigation/navigation';
import type { SaleCustomer } from '@/sales/saleCustomer';
import { showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { deliveryColumns } from './checkoutDelivery';
import { quoteLineOf } from './checkoutQuote';
import { readTaxConfiguration } from './checkoutReads';
import { checkoutTax, type TaxMode } from './checkoutTax';
import { useCreateQuote } from './useCreateQuote';
import { useDelivery } from './useDelivery';

/** The state of the checkout screen: customer, tax, delivery, validity and notes, and "Create Quote". */
export function useCheckout() {
  const { bucketItems: items, totals } = useRouteParams('Checkout');
  const { sale, changeCustomer } = useSaleCustomer();
  const tax = useTax();
  const delivery = useDelivery(sale.customerId);
  const [validDays, setValidDays] = useState(7);
  const [notes, setNotes] = useState('');
  const validUntil = shiftIsoDate(localDate(new Date()), validDays);
  const grandTotal = totals.total + tax.amount;

  // Built anew on each render, so the quote carries what the screen last showed. Notes made only
  // of spaces trim to an empty text and are stored as null.
  const terms = {
    quote_date: tenantToday(),
    valid_until: validUntil,
    items: items.map((item) => quoteLineOf(item, tax.rateOf(item))),
    tax_percentage: tax.headerRate,
    notes: notes.trim() || null,
    ...deliveryColumns(delivery.delivery),
  };
  const { createQuote, creating } = useCreateQuote(
    { sale, items, terms, totalDiscount: totals.discount },
    grandTotal,
  );

  return {
    items,
    totals,
    grandTotal,
    sale,
    changeCustomer,
    tax,
    delivery,
    validity: { days: validDays, setDays: setValidDays, until: validUntil },
    notes,
    setNotes,
    // The first check that fails ends the attempt with an alert. A missing tax rate is read again,
    // but the quote isn't created by itself once the rate arrives: the total may differ then, so
    // the button has to be pressed again.
    createQuote: () => {
      if (!getCurrentCompanyId()) return showAlert('Error', 'Company context not found');
      if (tax.error) return showAlert('Invalid Tax Rate', 'Enter the tax rate as a number from 0 to 100.');
      if (!tax.missing) return createQuote();
      tax.read();
      showAlert('Tax not known yet', 'The tax rate has not arrived. Check the total and try again.');
    },
    creating,
  };
}

export type Checkout = ReturnType<typeof useCheckout>;

/** The quote is for the cart's customer, whom the salesperson can name or change here. */
function useSaleCustomer() {
  const navigation = useAppNavigation();
  const {
    sessionId = null,
    customerId = null,
    customerName = null,
    opportunityId = null,
    bucketItems,
  } = useRouteParams('Checkout');
  // The parameters give only the first value. Later customers arrive through `setSale`, which
  // `changeCustomer` passes along as `onStarted`.
  const [sale, setSale] = useState<SaleCustomer>({ sessionId, customerId, customerName, opportunityId });
  const changeCustomer = () =>
    navigation.navigate('CustomerSelect', {
      returnTo: 'Checkout',
      lines: bucketItems.map(({ id }) => id),
      walkIn: sale.sessionId,
      onStarted: setSale,
    });
  return { sale, changeCustomer };
}

function useTax() {
  const { bucketItems: items, totals } = useRouteParams('Checkout');
  const companyId = getCurrentCompanyId();
  const configured = useRead({
    question: ['sales', 'tax configuration', companyId],
    read: () => readTaxConfiguration(companyId ?? ''),
    enabled: !!companyId,
    retries: 2,
  });
  const configuration = configured.data ?? null;
  const [mode, setMode] = useState<TaxMode>('zero');
  const [customText, setCustomText] = useState('');
  // The list has to name each input of `checkoutTax`, or the amount would lag behind the screen.
  const tax = useMemo(
    () => checkoutTax({ mode, customText, configuration, items, total: totals.total }),
    [mode, customText, configuration, items, totals.total],
  );
  // In the starting mode 'zero', `missing` is false even if the read failed, so such a quote
  // doesn't wait for the configuration.
  return {
    ...tax,
    mode,
    setMode,
    customText,
    setCustomText,
    /** Whether the company's tax rate is needed but hasn't been read. No quote can be made then. */
    missing: mode === 'auto' && (configured.status !== 'ready' || configured.failed),
    read: configured.retry,
  };
}
