/*
 * Asks for the name, colour and description of a new tag, with a live preview, and hands the form
 * to `handleCreateTag`. The form's state comes from the parent through `fields`, so it outlives
 * the sheet. While a tag is being created, the create button is disabled and shows that it is
 * loading.
 */
import { Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { cardStyles } from '@/ui/cards/cardStyles';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import type { Fields } from '../relations/useFields';
import { ColorField } from './ColorField';
import { TagFace } from './TagFace';
import { BLUE } from './tagColors';
import type { SupplierTags, TagForm } from './useSupplierTags';

/**
 * Both the first content of the form and what `clear` returns to. Its colour is in `TAG_COLORS`,
 * so the colour field starts with a label.
 */
export const NEW_TAG: TagForm = { name: '', color: BLUE, description: '' };

interface TagSheetProps {
  fields: Fields<TagForm>;
  tags: Pick<SupplierTags, 'handleCreateTag' | 'isCreating'>;
  onClose: () => void;
}

/** The form for a new tag. Closing the sheet keeps what was typed; "Cancel" clears it. */
export function TagSheet({ fields: { form, set, text, clear }, tags, onClose }: TagSheetProps) {
  // Serves "Cancel" and, passed to `handleCreateTag`, the end of a creation. In the second case
  // `clear` still compares with the form as it was when the button was pressed: if "Local" was
  // sent and the field says "Local 2" by then, the newer text is kept.
  function finish() {
    clear();
    onClose();
  }
  // Trimming serves only the check: a name of nothing but spaces brings the alert, while an
  // accepted one is passed on as it was typed.
  const create = () =>
    form.name.trim()
      ? void tags.handleCreateTag(form, finish)
      : showAlert('Validation', 'Please enter a tag name');
  return (
    <BottomSheet onClose={onClose}>
      <SheetHead title="Create New Tag" onClose={onClose} />
      <SheetBody>
        <TextField
          label="Tag Name"
          required
          placeholder="e.g., Premium, Reliable, Local"
          maxLength={30}
          {...text('name')}
        />
        <ColorField color={form.color} onChange={(color) => set({ color })} />
        <TextField
          label="Description (Optional)"
          placeholder="Brief description of this tag..."
          multiline
          maxLength={200}
          {...text('description')}
        />
        <Text style={cardStyles.label}>Preview</Text>
        <View style={cardStyles.row}>
          <TagFace label={form.name || 'Tag Name'} color={form.color} chosen />
        </View>
      </SheetBody>
      <View style={cardStyles.widePair}>
        <Button title="Cancel" variant="secondary" onPress={finish} style={cardStyles.grow} />
        <Button
          title="Create & Assign"
          icon="add-circle-outline"
          disabled={tags.isCreating}
          loading={tags.isCreating}
          onPress={create}
          style={cardStyles.grow}
        />
      </View>
    </BottomSheet>
  );
}
