import { StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { useAccess } from '@/app/access/access';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Draft } from '../form/draft';
import type { ProductFormData } from '../form/formData';
import type { ProductForm } from '../form/useProductForm';
import type { Lists } from '../useLists';
import { type Column, objectionTo } from './productInput';
import { saveProduct } from './saveProduct';

interface SaveOptions {
  draft: Draft;
  form: ProductForm;
  lists: Lists;
  photo: string | null;
  onAddAnother?: (saved: ProductFormData) => void;
}

function validateForm(form: ProductFormData): boolean {
  const objection = objectionTo(form);
  if (objection) showAlert('Validation Error', objection);
  return !objection;
}

/** The submit button's action, and whether it is under way. */
export function useSave({ draft, form, lists, photo, onAddAnother }: SaveOptions) {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const { canOpen } = useAccess();
  const [sent] = useState(() => new Set<Column>());

  function viewProduct() {
    if (navigation.isFocused())
      navigation.dispatch(StackActions.replace('ProductDetail', { productId: draft.id }));
  }

  function confirm(saved: ProductFormData) {
    const close = { text: 'OK', onPress: leave };
    if (draft.isStored) return showAlert('Success', 'Product updated successfully!', [close]);
    const ways = [
      { text: 'Add Another', onPress: () => onAddAnother?.(saved) },
      canOpen('ProductDetail') ? { text: 'View Product', onPress: viewProduct } : close,
    ];
    showAlert('Success', 'Product created successfully!', navigation.isFocused() ? ways : undefined);
  }

  return useSingleRun(async () => {
    const { formData } = form;
    if (!validateForm(formData)) return;
    form.sku.cancel();
    const isSaved = await saveProduct({
      draft,
      form: formData,
      photo,
      suppliers: lists.suppliers.data,
      sent,
      onSku: (sku) => form.set({ sku }),
    });
    if (!isSaved) return;
    void readAgain(['inventory']);
    confirm(formData);
  });
}
