import { useDeferredValue, useMemo, useState } from 'react';
import { useAppSelector } from '@/app/store';
import { PickerRow } from '@/ui/asking/PickerRow';
import { PickerPage } from '@/ui/asking/PickerSheet';
import { IconButton } from '@/ui/buttons/IconButton';
import { Notice } from '@/ui/notices/Notice';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { fetchProducts } from '../catalogue/products';
import type { ListedProduct } from '../records';

interface ProductPickerProps {
  visible: boolean;
  chosenId?: string;
  onChoose: (product: ListedProduct) => void;
  onScan: () => void;
  onClose: () => void;
}

/** Names and SKUs match in any case, barcodes as typed. */
function matching(products: ListedProduct[], text: string) {
  const lower = text.toLowerCase();
  return products.filter(
    ({ name, sku, barcode }) =>
      name.toLowerCase().includes(lower) || sku?.toLowerCase().includes(lower) || barcode?.includes(text),
  );
}

/** Reads the catalogue only when it opens, since most forms are opened for a product and never need it. */
export function ProductPicker({ visible, chosenId, onChoose, onScan, onClose }: ProductPickerProps) {
  const companyId = useAppSelector((state) => state.auth.tenant?.id);
  const products = useRead({
    question: ['inventory', 'products', companyId],
    read: fetchProducts,
    enabled: visible,
  });
  const [text, setText] = useState('');
  const search = useDeferredValue(text);
  const found = useMemo(() => matching(products.data ?? [], search), [products.data, search]);

  return (
    <PickerPage
      visible={visible}
      title="Select Product"
      onClose={onClose}
      search={{
        accessibilityLabel: 'Search products',
        placeholder: 'Search by name, SKU, or barcode...',
        value: text,
        onChangeText: setText,
      }}
      beside={<IconButton icon="barcode-outline" label="Scan barcode" look="solid" onPress={onScan} />}
      data={found}
      renderItem={({ item }) => (
        <PickerRow
          title={item.name}
          detail={`SKU: ${item.sku || 'N/A'} • Stock: ${item.total_stock}`}
          chosen={item.id === chosenId}
          onPress={() => onChoose(item)}
        />
      )}
      ListHeaderComponent={<OutOfDate flush read={products} />}
      ListEmptyComponent={
        products.data ? (
          <Notice icon="cube-outline" title="No products found" />
        ) : (
          <NotReady read={products} failedTitle="Couldn't load the products" />
        )
      }
    />
  );
}
