/*
 * Draws the form that moves units of one product from one warehouse to another. The outer
 * component reads the route and hands its values to the inner one, which takes its state and
 * actions from `useTransferForm` and lays them out inside `StockForm`. Until a product is known,
 * the pickers, quantity and notes are left out. The summary comes last, once both ends are chosen
 * and the quantity is above zero. Each picker hides the warehouse chosen in the other, so a tap
 * can't make both ends the same.
 */
import { Text } from 'react-native';
import { useRouteParams } from '@/app/navigation/navigation';
import { DetailCard } from '@/ui/cards/DetailCard';
import { PALE_GREEN } from '@/ui/fields/Chip';
import { ChoiceChips } from '@/ui/fields/ChoiceChips';
import { Button } from '@/ui/kit';
import { inventoryStyles } from '../inventoryStyles';
import { NotesCard, QuantityField } from './fields';
import { quickQuantities } from './quantities';
import { StockForm } from './StockForm';
import { FromTo, TransferSummary, WarehousePicker } from './TransferCards';
import { useTransferForm } from './useTransferForm';

export function StockTransferScreen() {
  const params = useRouteParams('StockTransfer');
  // A route that names another product gets a new key and so mounts a new form. Without the key,
  // the hook's state, which takes the route's warehouse only on the first render, would carry over
  // to the next product.
  return <Transfer key={params?.productId} {...params} />;
}

function Transfer({ productId, fromWarehouseId }: { productId?: string; fromWarehouseId?: string }) {
  const form = useTransferForm(productId, fromWarehouseId);
  // `units` and `available` are whole numbers that the hook has worked out. With 12.7 units at the
  // source, `available` is 12, the chips offer 1, 5, 10 and All, and a typed 40 becomes 12.
  const { subject, warehouses, sourceId, destinationId, units, available } = form;
  // Null until the route's product is read or the user picks one, hence the `?.` in the product
  // line.
  const { product } = subject;
  return (
    <StockForm
      title="Stock Transfer"
      failedTitle="Failed to load data"
      scanLabel="Scan"
      subject={subject}
      onProduct={form.chooseProduct}
      productLines={[`SKU: ${product?.sku || 'N/A'} • Total Stock: ${subject.totalStock}`]}
      submit={
        <Button
          title="Transfer Stock"
          size="lg"
          icon="swap-horizontal"
          disabled={!form.isValid}
          loading={form.isSaving}
          onPress={() => void form.handleTransfer()}
        />
      }
    >
      {product && (
        <>
          <FromTo hasSource={!!sourceId} hasDestination={!!destinationId} />
          <WarehousePicker
            label="Source Warehouse"
            warehouses={warehouses}
            value={sourceId}
            excludeId={destinationId}
            unitsIn={form.unitsIn}
            onSelect={form.chooseSource}
          />
          <WarehousePicker
            label="Destination Warehouse"
            warehouses={warehouses}
            value={destinationId}
            excludeId={sourceId}
            onSelect={form.setDestinationId}
          />
          <DetailCard
            title="Transfer Quantity"
            action={
              !!sourceId &&
              form.unitsIn && (
                <Text style={inventoryStyles.plain}>{`Available: ${form.unitsIn(sourceId)} units`}</Text>
              )
            }
          >
            <QuantityField text={form.quantity} most={available} onChange={form.typeQuantity} />
            <ChoiceChips
              {...PALE_GREEN}
              options={quickQuantities(available).map((value) => ({
                value,
                label: value === available ? 'All' : String(value),
              }))}
              selected={units}
              onSelect={(quick) => form.typeQuantity(String(quick))}
            />
          </DetailCard>
          <NotesCard placeholder="Add transfer notes..." text={form.notes} onChange={form.setNotes} />
          {!!sourceId && !!destinationId && units > 0 && (
            <TransferSummary
              lines={{
                Product: product.name,
                From: form.nameOf(sourceId),
                To: form.nameOf(destinationId),
                Quantity: `${units} units`,
              }}
            />
          )}
        </>
      )}
    </StockForm>
  );
}
