/*
 * Shows the form for one product, stored or new, with its pickers and the sheet for adding a
 * missing entry. The cards, the pickers and the save all work on the one `form` object, while the
 * photo, the open picker and the sheet are kept beside it. A picker can hand a typed name on to
 * the sheet. Whether `draft.stored` is set decides the titles, the button's text and whether the
 * status is shown.
 */
import { useState } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { DetailCard } from '@/ui/cards/DetailCard';
import { Button } from '@/ui/kit';
import { Interrupted } from '@/ui/notices/Interrupted';
import { FloatingScreen } from '@/ui/screen/FloatingScreen';
import { colors, spacing } from '@/ui/theme';
import { AddNewSheet } from './addNew/AddNewSheet';
import { useAddNew } from './addNew/useAddNew';
import { AttributesCard, SupplierCard } from './cards/AttributeCards';
import { BasicsCard } from './cards/BasicsCard';
import { CodesCard } from './cards/CodesCard';
import { FigureField } from './cards/FigureField';
import { PhotoCard } from './cards/PhotoCard';
import { PricingCard } from './cards/PricingCard';
import type { Draft } from './form/draft';
import { useProductForm } from './form/useProductForm';
import { HsnPicker } from './pickers/HsnPicker';
import { LookupPicker } from './pickers/LookupPicker';
import type { PickerType } from './pickers/pickerRows';
import { type Creation, useSave } from './save/useSave';
import type { Lists } from './useLists';

interface ProductEditorProps {
  draft: Draft;
  lists: Lists;
  /** For a new product. */
  creation?: Creation;
}

const EDITING = { title: 'Edit Product', subtitle: 'Update product details' };
const ADDING = { title: 'Add Product', subtitle: 'Enter product information' };

export function ProductEditor({ draft, lists, creation }: ProductEditorProps) {
  const leave = useLeaveScreen();
  const form = useProductForm(draft, lists);
  // Null until another photo is set; the card then shows the stored image, if there is one. The
  // save gets this value and the draft separately, so it can tell a new photo from the stored one.
  const [photo, setPhoto] = useState<string | null>(null);
  // One value for all pickers, so two can never be open together. Null means none.
  const [pickerType, setPickerType] = useState<PickerType | null>(null);
  const addNew = useAddNew(form, lists);
  // Gets the same `form` and `photo` that are on the screen, so the button needs to pass nothing
  // when pressed.
  const [handleSubmit, saving] = useSave({ draft, form, lists, photo, creation });
  const { lookups, suppliers } = lists;

  const closePicker = () => setPickerType(null);
  function openPicker(type: PickerType) {
    // The field being typed in would otherwise keep the keyboard up while the picker opens.
    Keyboard.dismiss();
    setPickerType(type);
  }
  // The props shared by the cards that open pickers. The photo and code cards get only what they
  // use.
  const card = { form, lists, openPicker };

  return (
    <FloatingScreen {...(draft.stored ? EDITING : ADDING)} onBack={leave}>
      {({ scrollProps, contentInset }) => (
        <>
          <ScrollView
            {...scrollProps}
            contentContainerStyle={contentInset}
            keyboardShouldPersistTaps="handled"
            showsVerticalScrollIndicator={false}
          >
            <View style={styles.cards}>
              {lookups.status === 'failed' && (
                <Interrupted
                  flush
                  stale={false}
                  error={lookups.error}
                  onRetry={() => {
                    // The notice depends on the lookups alone, but one press asks for the
                    // suppliers again, too. The form below stays usable meanwhile.
                    lookups.retry();
                    suppliers.retry();
                  }}
                />
              )}
              <PhotoCard image={photo ?? draft.stored?.image_url ?? null} setPhoto={setPhoto} />
              <CodesCard form={form} />
              <BasicsCard {...card} showsStatus={!!draft.stored} />
              <AttributesCard {...card} />
              <SupplierCard {...card} />
              <PricingCard {...card} />
              <DetailCard title="Inventory">
                <FigureField form={form} field="low_stock_threshold" inputMode="numeric" />
              </DetailCard>
              <Button
                fullWidth
                size="lg"
                title={draft.stored ? 'Update Product' : 'Create Product'}
                loading={saving}
                onPress={() => void handleSubmit()}
                style={styles.submit}
              />
            </View>
          </ScrollView>
          {pickerType === 'hsn' && <HsnPicker form={form} closePicker={closePicker} />}
          {pickerType && pickerType !== 'hsn' && (
            <LookupPicker
              kind={pickerType}
              form={form}
              lists={lists}
              closePicker={closePicker}
              onAddNew={(name) => {
                // Closes the picker first, so that the sheet doesn't open together with it.
                // `pickerType` still holds the old kind on the next line, since setting state
                // changes it only for the next render.
                closePicker();
                addNew.openAddNewModal(pickerType, name);
              }}
            />
          )}
          {addNew.sheet && (
            <AddNewSheet
              key={addNew.sheet.id}
              start={addNew.sheet.subject}
              product={form.formData}
              categories={lookups.data?.categories ?? []}
              busy={addNew.busy}
              onAdd={(entry) => void addNew.handleAddNewItem(entry)}
              onClose={addNew.sheet.close}
            />
          )}
        </>
      )}
    </FloatingScreen>
  );
}

/**
 * `submit` is passed to the button as its `style`, to give it the darker brand colour.
 */
const styles = StyleSheet.create({
  cards: { gap: spacing.sm, padding: spacing.md, paddingTop: spacing.xs },
  submit: { backgroundColor: colors.brand.primaryDark },
});
