/*
 * Decides from the route whether to open an empty editor or to load a stored supplier first. A
 * stored one is read, shown as loading, and handed to the editor once it is ready; when the read
 * fails, the user is told and taken back.
 */
import { useEffect } from 'react';
import { useRouteParams } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { fetchSupplier } from '@/inventory/suppliers/suppliers';
import { showAlert } from '@/ui/asking/alerts';
import { NotReady } from '@/ui/read/ReadView';
import { useRead } from '@/ui/read/useRead';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { SupplierEditor } from './SupplierEditor';

/** One screen to create, view and edit a supplier. */
export function SupplierDetailScreen() {
  const { mode, supplierId } = useRouteParams('SupplierDetail') ?? {};
  if (!supplierId) return <SupplierEditor />;
  // The key remounts everything below when the id changes, so no form state passes from one
  // supplier to the next.
  return <StoredSupplier key={supplierId} id={supplierId} startsEditing={mode === 'edit'} />;
}

async function loadSupplier(id: string) {
  const supplier = await fetchSupplier(id);
  // A supplier that isn't found becomes a failed read, so it takes the same path as any other
  // error.
  if (!supplier) throw new Error('Supplier not found');
  return supplier;
}

function StoredSupplier({ id, startsEditing }: { id: string; startsEditing: boolean }) {
  const leave = useLeaveScreen();
  const supplier = useRead({
    question: ['suppliers', 'one', id],
    read: () => loadSupplier(id),
    fresh: true,
    logAs: 'Failed to load supplier:',
  });
  const hasFailed = supplier.status === 'failed';
  // Runs after rendering, since an alert and navigation are side effects. It depends on the
  // boolean, so other changes of the read don't repeat the alert.
  useEffect(() => {
    if (!hasFailed) return;
    showAlert('Error', 'Failed to load supplier details');
    leave();
  }, [hasFailed, leave]);

  if (supplier.status !== 'ready')
    return (
      <FloatingScreen title={hasFailed ? 'Supplier' : 'Loading…'} onBack={leave}>
        {() => <NotReady read={supplier} loading="Loading supplier..." />}
      </FloatingScreen>
    );
  return (
    <SupplierEditor
      stored={supplier.data}
      startsEditing={startsEditing}
      onUpdated={(updated) => {
        // Shows the saved values at once by laying them over the loaded ones, then asks for a new
        // read.
        supplier.change((before) => ({ ...before, ...updated }));
        supplier.retry();
      }}
    />
  );
}
