/*
 * Chooses between editing a stored product and adding new ones, and hands the same lists to both.
 * A stored product is read first, and its editor appears once the draft is there. For new
 * products, `onCreated` turns the saved form into the start of the next one.
 */
import { useState } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveOnFailure } from '@/app/navigation/useLeaveOnFailure';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { Loading } from '@/ui/notices/Notice';
import { useRead } from '@/ui/read/useRead';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { loadProductForEdit, newDraft } from './form/draft';
import { EMPTY_FORM, nextForm, type ProductFormData } from './form/formData';
import { ProductEditor } from './ProductEditor';
import { type Lists, useLists } from './useLists';

/** Edits the product with the route's `productId`. Without one it adds products. */
export function AddProductScreen() {
  const productId = useRouteParams('AddProduct')?.productId;
  // Held here, above the keyed editors, so the lists outlive the change from one product to the
  // next.
  const lists = useLists();
  return productId ? (
    <StoredProduct key={productId} productId={productId} lists={lists} />
  ) : (
    <NewProducts lists={lists} />
  );
}

/** One product after the other. The `key` gives each a new editor, so that neither the photo nor a late answer gets into the next. */
function NewProducts({ lists }: { lists: Lists }) {
  const entry = useNewRecord();
  const [product, setProduct] = useState({ number: 1, start: EMPTY_FORM });
  function onCreated(saved: ProductFormData) {
    // Undefined while the lookups have no data or when none has the saved id; `nextForm` has to
    // cope with that.
    const category = lists.lookups.data?.categories.find(({ id }) => id === saved.category_id);
    // Number and start change in one update: after product 1, the editor with key 2 mounts with
    // its own start values already in place.
    setProduct({ number: product.number + 1, start: nextForm(saved, category) });
  }
  return (
    <ProductEditor
      key={product.number}
      draft={newDraft(entry.id, product.start)}
      lists={lists}
      creation={{ entry, onCreated }}
    />
  );
}

function StoredProduct({ productId, lists }: { productId: string; lists: Lists }) {
  const leave = useLeaveScreen();
  const { status, data: draft } = useRead({
    question: ['product editor', productId],
    read: () => loadProductForEdit(productId),
    fresh: true,
    logAs: 'Failed to load product for edit:',
  });
  useLeaveOnFailure({ status, error: null }, 'Failed to load product details');
  // The draft decides, not `status`: once there is data, the editor is shown.
  if (draft) return <ProductEditor draft={draft} lists={lists} />;
  return (
    <FloatingScreen title="Loading..." onBack={leave}>
      {() => <Loading label="Loading product..." />}
    </FloatingScreen>
  );
}
