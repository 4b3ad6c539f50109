/*
 * Sheet for searching the catalogue and picking a product that the supplier doesn't have. The read
 * is enabled once the sheet is visible; from the second character on, findProducts filters the
 * loaded list at each render. A pick goes to the caller first, then the search is emptied and the
 * sheet closed.
 */
import { useState } from 'react';
import { fetchProducts } from '@/inventory/catalogue/products';
import { PickerRow } from '@/ui/asking/PickerRow';
import { PickerSheet } from '@/ui/asking/PickerSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { Notice } from '@/ui/notices/Notice';
import { NotReady } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { CancelButton } from '../relations/RelationSheet';
import { findProducts } from './linkForm';
import type { LinkedProduct } from './productLinks';

/**
 * With “t” nothing is searched yet, with “ta” it is.
 */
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
  // Null means that there is nothing to judge yet, for want of letters or of the catalogue. An
  // empty array means a search without matches, and only then does “No products found” appear.
  const found = isAsked && catalogue.data ? findProducts(catalogue.data, text, linked) : null;

  function pick(product: LinkedProduct) {
    onPick(product);
    // The state outlives a closed picker, because the parent keeps it mounted; without this the
    // next opening would start with the old search.
    setText('');
    onClose();
  }

  // Has to stay below the hooks, which React needs to run in the same order on each render.
  if (!visible) return null;
  return (
    <PickerSheet
      onClose={onClose}
      head={<SheetHead centred title="Select Product" leading={<CancelButton onPress={onClose} />} />}
      search={{
        autoFocus: true,
        accessibilityLabel: 'Search products',
        placeholder: 'Search products...',
        value: text,
        onChangeText: setText,
        searching: isAsked && catalogue.reading,
      }}
      data={found}
      renderItem={({ item }) => (
        <PickerRow title={item.name} detail={item.sku || '—'} onPress={() => pick(item)} />
      )}
      ListEmptyComponent={
        catalogue.status === 'failed' ? (
          <NotReady read={catalogue} failedTitle="Search failed" />
        ) : (
          found && <Notice icon="cube-outline" title="No products found" />
        )
      }
    />
  );
}
