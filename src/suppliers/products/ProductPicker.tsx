import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { fetchProducts } from '@/inventory/catalogue/products';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { SearchField } from '@/ui/fields/SearchField';
import { ListItem } from '@/ui/kit';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { CancelButton } from '../relations/RelationSheet';
import { findProducts } from './linkForm';
import type { LinkedProduct } from './productLinks';

const SHORTEST = 2;

interface ProductPickerProps {
  visible: boolean;
  linked: ReadonlySet<string>;
  onPick: (product: LinkedProduct) => void;
  onClose: () => void;
}

/** The catalogue is read once, while the first letters are typed, and searched on the phone. */
export function ProductPicker({ visible, linked, onPick, onClose }: ProductPickerProps) {
  const [text, setText] = useState('');
  const catalogue = useRead({
    question: ['suppliers', 'catalogue'],
    read: () => fetchProducts(),
    enabled: visible,
    fresh: true,
    logAs: 'Search failed:',
  });
  const isAsked = text.length >= SHORTEST;
  const found = isAsked && catalogue.data ? findProducts(catalogue.data, text, linked) : null;

  function pick(product: LinkedProduct) {
    onPick(product);
    setText('');
    onClose();
  }

  if (!visible) return null;
  return (
    <BottomSheet onClose={onClose}>
      <SheetHead title="Select Product" leading={<CancelButton onPress={onClose} />} />
      <SearchField
        autoFocus
        accessibilityLabel="Search products"
        placeholder="Search products..."
        value={text}
        onChangeText={setText}
        searching={isAsked && catalogue.reading}
      />
      <ScrollView style={styles.results} keyboardShouldPersistTaps="handled">
        {catalogue.status === 'failed' && <NotReady read={catalogue} failedTitle="Search failed" />}
        {found?.length === 0 && <Notice icon="cube-outline" title="No products found" />}
        {found?.map((product) => (
          <ListItem
            key={product.id}
            title={product.name}
            subtitle={product.sku || '—'}
            onPress={() => pick(product)}
          />
        ))}
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  // The search field stays in its place while the results come and go.
  results: { height: 480 },
});
