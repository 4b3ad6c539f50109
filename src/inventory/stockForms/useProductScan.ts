/*
 * Takes a scan from the permission question to the product: `start` opens the camera, the code it
 * reads goes to `lookUp`, and a match reaches the caller through `onFound`. Each other outcome
 * ends in an alert.
 */
import { useState } from 'react';
import { askForCamera } from '@/platform/camera/cameraPermission';
import { showAlert } from '@/ui/asking/alerts';
import { useSingleRun } from '@/ui/useSingleRun';
import { getProductByBarcode } from '../catalogue/products';
import type { ListedProduct } from '../records';

/** Opens the camera and chooses the product whose barcode it reads. */
export function useProductScan(onFound: (product: ListedProduct) => void) {
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);

  async function start() {
    // A permission request that fails counts as a refusal, so it ends in the alert instead of an
    // unhandled rejection.
    if ((await askForCamera().catch(() => 'refused')) === 'granted') setOpen(true);
    else showAlert('Permission Required', 'Camera permission is needed to scan barcodes');
  }

  const [lookUp, isLookingUp] = useSingleRun(async (code: string) => {
    // Closed before the request, so the camera isn't left open during the lookup.
    close();
    try {
      const product = await getProductByBarcode(code);
      if (!product) return showAlert('Not Found', `No product found with barcode: ${code}`);
      onFound(product);
      showAlert('Product Found', `Found: ${product.name}`);
    } catch (error) {
      console.error('Error looking up barcode:', error);
      showAlert('Error', 'Failed to look up barcode');
    }
  });

  return { isOpen, isLookingUp, start: () => void start(), close, lookUp };
}
