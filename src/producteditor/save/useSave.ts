import { StackActions } from '@react-navigation/native';
import { useState } from 'react';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { readAgain } from '@/ui/read/readAgain';
import { tellFailure } from '@/ui/saving/tellFailure';
import type { NewRecord } from '@/ui/saving/useNewRecord';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Draft } from '../form/draft';
import type { ProductFormData } from '../form/formData';
import type { ProductForm } from '../form/useProductForm';
import type { Lists } from '../useLists';
import { objectionTo, productEdits } from './productInput';
import { refusalOf, saveProduct } from './saveProduct';

/** Only for a new product. */
export interface Creation {
  entry: NewRecord;
  /** Opens an empty form for the next product. */
  onCreated: (saved: ProductFormData) => void;
}

interface SaveOptions {
  draft: Draft;
  form: ProductForm;
  lists: Lists;
  photo: string | null;
  creation?: Creation;
}

/** The submit button's action, and whether it is under way. */
export function useSave({ draft, form, lists, photo, creation }: SaveOptions) {
  const navigation = useAppNavigation();
  const leave = useLeaveScreen();
  const [{ editsIn, uploaded }] = useState(() => ({
    editsIn: productEdits(draft.start),
    uploaded: new Map<string, string>(),
  }));

  const [save, saving] = useSingleRun(async () => {
    const { formData } = form;
    const objection = objectionTo(formData);
    if (objection) return showAlert('Validation Error', objection);
    form.sku.cancel();
    const write = () =>
      saveProduct({
        draft,
        form: formData,
        editsIn,
        photo,
        uploaded,
        suppliers: lists.suppliers.data,
        onSku: (sku) => form.set({ sku }),
      });
    await (creation ? create(creation, formData, write) : update(write));
    // Also after a failure, since the product may have been saved without an answer.
    void readAgain(['inventory']);
  });

  async function update(write: () => Promise<unknown>) {
    try {
      if (!(await write())) return;
      showAlert('Success', 'Product updated successfully!', [{ text: 'OK', onPress: leave }]);
    } catch (error) {
      console.error('Failed to update product:', error);
      const [title, refusal] = refusalOf(error, 'Failed to update product');
      tellFailure(error, title, refusal);
    }
  }

  function create({ entry, onCreated }: Creation, saved: ProductFormData, write: () => Promise<unknown>) {
    let productId = '';
    const view = () =>
      navigation.isFocused() && navigation.dispatch(StackActions.replace('ProductDetail', { productId }));
    return entry.record({
      what: `the product “${saved.name.trim()}”`,
      write(id) {
        productId = id;
        return write();
      },
      saved() {
        onCreated(saved);
        const ways = [{ text: 'Add Another' }, { text: 'View Product', onPress: view }];
        showAlert('Success', 'Product created successfully!', navigation.isFocused() ? ways : undefined);
      },
      refusal: (error) => refusalOf(error, 'Failed to create product'),
    });
  }

  return [save, saving] as const;
}
