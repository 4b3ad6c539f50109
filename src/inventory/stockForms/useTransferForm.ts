/*
 * Holds the entries and rules of a stock transfer. `useStockSubject` supplies the product, its
 * stock and the warehouses; `units`, `available` and `isValid` are worked out from these on each
 * render, so newly read stock checks the form again by itself. A press runs from that check
 * through the confirmation to `useBooking`, which saves.
 */
import { useState } from 'react';
import { confirm } from '@/ui/asking/alerts';
import type { ListedProduct } from '../records';
import { onHand } from '../stock/stockTotals';
import { createStockTransfer } from '../stock/transfer';
import { typedUnits } from './quantities';
import { useBooking } from './useBooking';
import { useStockSubject } from './useStockSubject';

export function useTransferForm(productId?: string, fromWarehouseId?: string) {
  const subject = useStockSubject(productId, 'Failed to load transfer data:');
  const { product, stock } = subject;
  const warehouses = subject.warehouses.data ?? [];
  const [sourceId, setSourceId] = useState(fromWarehouseId);
  const [destinationId, setDestinationId] = useState<string>();
  const [quantity, setQuantity] = useState('1');
  const [notes, setNotes] = useState('');
  const [book, isSaving] = useBooking();

  const unitsIn = (id?: string) => onHand(stock.data?.find((row) => row.warehouse_id === id));
  const nameOf = (id?: string) => warehouses.find((warehouse) => warehouse.id === id)?.name;
  // Only whole units can be moved and a negative stock offers none: 7.5 gives 7, and -2 gives 0.
  const available = Math.max(0, Math.floor(unitsIn(sourceId)));
  const units = typedUnits(quantity);
  const isValid =
    !!sourceId && !!destinationId && sourceId !== destinationId && units > 0 && units <= available;

  async function handleTransfer() {
    if (!product || !isValid) return;
    // The question, the description and the saved entry all use the values of the render in which
    // the button was pressed, so they agree even if the stock is read again while the question is
    // open.
    const way = `from ${nameOf(sourceId) ?? 'source'} to ${nameOf(destinationId) ?? 'destination'}`;
    if (
      !(await confirm('Confirm Transfer', `Transfer ${units} units of ${product.name} ${way}?`, 'Transfer'))
    )
      return;
    await book({
      what: `the transfer of ${units} × ${product.name} ${way}${notes && ` (${notes})`}`,
      write: (id) =>
        createStockTransfer({
          id,
          product_id: product.id,
          source_warehouse_id: sourceId,
          destination_warehouse_id: destinationId,
          quantity: units,
          notes: notes || undefined,
        }),
      success: 'Stock transferred successfully',
      refusal: () => 'Failed to transfer stock',
    });
  }

  return {
    subject,
    warehouses,
    sourceId,
    destinationId,
    setDestinationId,
    quantity,
    units,
    available,
    notes,
    setNotes,
    nameOf,
    isValid,
    isSaving,
    handleTransfer,
    /** The units in a warehouse. Undefined while the stock is unknown, so that nobody takes that for 0. */
    unitsIn: stock.data && unitsIn,
    // Only too large a number is replaced: with 8 available "12" becomes "8". An empty or
    // unreadable text stays as typed, so the field can be cleared, and `isValid` is false
    // meanwhile.
    typeQuantity: (text: string) => setQuantity(typedUnits(text) > available ? String(available) : text),
    chooseSource(id: string) {
      setSourceId(id);
      // Asks for the new source directly, since `available` still belongs to the former one in
      // this render. A quantity of 10 becomes 4 where 4.6 units are held. An empty warehouse
      // leaves 1, which `isValid` then refuses.
      if (units > unitsIn(id)) setQuantity(String(Math.max(1, Math.floor(unitsIn(id)))));
    },
    /** Warehouses and quantity were chosen for the former product, so they are cleared; the notes stay. */
    chooseProduct(chosen: ListedProduct) {
      subject.pick(chosen);
      // Picking the same product again keeps the entries.
      if (chosen.id === product?.id) return;
      setSourceId(undefined);
      setDestinationId(undefined);
      setQuantity('1');
    },
  };
}
