import { useState } from 'react';
import { messageOf } from '@/app/backend/failures';
import { useRouteParams } from '@/app/navigation/navigation';
import { showAlert } from '@/ui/asking/alerts';
import { DetailCard, Remark } from '@/ui/cards/DetailCard';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { Segments } from '@/ui/fields/Segments';
import { Button } from '@/ui/kit';
import { STOCK_TONES } from '../inventoryStyles';
import { adjustStock } from '../stock/adjustment';
import { NotesCard, QuantityField } from './fields';
import { typedUnits } from './quantities';
import { ADJUSTMENT_TYPE_BY_REASON, type Direction, STOCK_ADJUSTMENT_REASONS } from './reasons';
import { StockForm } from './StockForm';
import { useBooking } from './useBooking';
import { useStockSubject } from './useStockSubject';
import { WarehouseCard } from './WarehouseCard';

const DIRECTIONS = {
  add: { label: 'Add Stock', icon: 'add-circle', ...STOCK_TONES.ok },
  remove: { label: 'Remove Stock', icon: 'remove-circle', ...STOCK_TONES.out },
} as const;

const DIRECTION_OPTIONS = (['add', 'remove'] as const).map((value) => ({ value, ...DIRECTIONS[value] }));

/** A longer number is a barcode that was scanned into the quantity field. */
const MOST_UNITS = 9_999_999;

export function StockAdjustmentScreen() {
  const { productId, mode } = useRouteParams('StockAdjustment') ?? {};
  return <Adjustment key={productId} productId={productId} mode={mode === 'remove' ? 'remove' : 'add'} />;
}

function Adjustment({ productId, mode }: { productId?: string; mode: Direction }) {
  const subject = useStockSubject(productId, 'Failed to load data:');
  const { product, warehouses } = subject;
  const [direction, setDirection] = useState(mode);
  const [warehouseId, setWarehouseId] = useState<string>();
  const [quantity, setQuantity] = useState('');
  const [reason, setReason] = useState('');
  const [notes, setNotes] = useState('');
  const [book, isBooking] = useBooking();
  const isAdding = direction === 'add';
  // Starts with the default warehouse, which is listed first. Only once, so that reading the list again doesn't change the choice.
  if (!warehouseId && warehouses.data?.[0]) setWarehouseId(warehouses.data[0].id);

  function submit() {
    const units = typedUnits(quantity);
    if (!product) return showAlert('Error', 'Please select a product first');
    if (!warehouseId) return showAlert('Error', 'Please select a warehouse');
    if (!units || units > MOST_UNITS) return showAlert('Error', 'Please enter a valid quantity');
    if (!reason) return showAlert('Error', 'Please select a reason');
    const warehouse = warehouses.data?.find(({ id }) => id === warehouseId)?.name;
    const why = notes ? `${reason}: ${notes}` : reason;
    void book({
      what: `the ${isAdding ? 'addition' : 'removal'} of ${units} × ${product.name} at ${warehouse} (${why})`,
      write: (id) =>
        adjustStock({
          id,
          product_id: product.id,
          warehouse_id: warehouseId,
          adjustment_quantity: isAdding ? units : -units,
          adjustment_type: ADJUSTMENT_TYPE_BY_REASON[reason] ?? 'count',
          reason,
          notes: notes || undefined,
          unit_cost: product.cost_price ?? 0,
        }),
      success: isAdding ? 'Stock added successfully!' : 'Stock removed successfully!',
      refusal: (error) => messageOf(error, 'Failed to adjust stock'),
    });
  }

  return (
    <StockForm
      title="Stock Adjustment"
      failedTitle="Failed to load product data"
      scanLabel="Scan Barcode"
      subject={subject}
      onProduct={subject.pick}
      productLines={[
        `SKU: ${product?.sku || 'N/A'}${product?.barcode ? ` • Barcode: ${product.barcode}` : ''}`,
        `Current Total Stock: ${subject.totalStock}`,
      ]}
      submit={
        <Button
          title={DIRECTIONS[direction].label}
          variant={isAdding ? 'primary' : 'danger'}
          size="lg"
          loading={isBooking}
          onPress={submit}
        />
      }
    >
      <DetailCard title="Adjustment Type">
        <Segments
          options={DIRECTION_OPTIONS}
          selected={direction}
          onSelect={(choice) => {
            setDirection(choice);
            if (choice !== direction) setReason('');
          }}
        />
      </DetailCard>
      <WarehouseCard warehouses={warehouses} chosenId={warehouseId} onChoose={setWarehouseId} />
      <DetailCard title="Quantity">
        <QuantityField text={quantity} onChange={setQuantity} />
      </DetailCard>
      <DetailCard title="Reason">
        {['purchase', 'transfer'].includes(ADJUSTMENT_TYPE_BY_REASON[reason] ?? '') && (
          <Remark>Ordered goods are counted in Receiving, moved ones in Stock Transfer.</Remark>
        )}
        <ChoiceChips
          options={STOCK_ADJUSTMENT_REASONS[direction].map((option) => ({ ...option, value: option.label }))}
          selected={reason}
          onSelect={setReason}
        />
      </DetailCard>
      <NotesCard placeholder="Add any additional notes..." text={notes} onChange={setNotes} />
    </StockForm>
  );
}
