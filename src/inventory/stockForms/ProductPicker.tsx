import { useDeferredValue, useMemo, useState } from 'react';
import { FlatList, Modal, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '@/app/store';
import { IconButton } from '@/ui/buttons/IconButton';
import { SearchField } from '@/ui/fields/SearchField';
import { Paper } from '@/ui/ink';
import { Notice } from '@/ui/notices/Notice';
import { ReadView } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { colors } from '@/ui/theme';
import { fetchProducts } from '../catalogue/products';
import { look } from '../look';
import { PickRow } from '../PickRow';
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

/** The catalogue is read when the picker opens: a form that comes with its product doesn't wait for it. */
export function ProductPicker({ visible, chosenId, onChoose, onScan, onClose }: ProductPickerProps) {
  const { top, bottom } = useSafeAreaInsets();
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
    <Modal visible={visible} animationType="slide" presentationStyle="pageSheet" onRequestClose={onClose}>
      <View style={[styles.page, { paddingTop: top + 8, paddingBottom: bottom }]}>
        <Paper>
          <View style={look.row}>
            <Text accessibilityRole="header" style={[look.name, look.fill]}>
              Select Product
            </Text>
            <IconButton icon="close" label="Close" onPress={onClose} />
          </View>
          <View style={look.row}>
            <SearchField
              accessibilityLabel="Search products"
              placeholder="Search by name, SKU, or barcode..."
              containerStyle={look.fill}
              value={text}
              onChangeText={setText}
            />
            <IconButton icon="barcode-outline" label="Scan barcode" look="solid" onPress={onScan} />
          </View>
          <ReadView read={products} failedTitle="Couldn't load the products">
            {() => (
              <FlatList
                data={found}
                windowSize={7}
                keyboardShouldPersistTaps="handled"
                renderItem={({ item }) => (
                  <PickRow
                    title={item.name}
                    detail={`SKU: ${item.sku || 'N/A'} • Stock: ${item.total_stock}`}
                    isChosen={item.id === chosenId}
                    onPress={() => onChoose(item)}
                  />
                )}
                ListEmptyComponent={<Notice icon="cube-outline" title="No products found" />}
              />
            )}
          </ReadView>
        </Paper>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, gap: 8, paddingHorizontal: 16, backgroundColor: colors.neutral.white },
});
