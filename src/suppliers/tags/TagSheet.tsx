import { Text, View } from 'react-native';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet, SheetBody } from '@/ui/asking/BottomSheet';
import { SheetHead } from '@/ui/asking/SheetHead';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useSingleRun } from '@/ui/useSingleRun';
import { looks } from '../looks';
import type { Fields } from '../relations/useFields';
import { ColorField } from './ColorField';
import { TagFace } from './TagFace';
import { BLUE } from './tagColors';
import type { TagForm } from './useSupplierTags';

export const NEW_TAG: TagForm = { name: '', color: BLUE, description: '' };

interface TagSheetProps {
  fields: Fields<TagForm>;
  onCreate: (form: TagForm) => Promise<boolean>;
  onClose: () => void;
}

/** Closing keeps the entries; "Cancel" drops them. */
export function TagSheet({ fields: { form, set, text, clear }, onCreate, onClose }: TagSheetProps) {
  function finish() {
    clear();
    onClose();
  }
  const [create, saving] = useSingleRun(async () => {
    if (!form.name.trim()) showAlert('Validation', 'Please enter a tag name');
    else if (await onCreate(form)) finish();
  });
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
        <Text style={looks.label}>Preview</Text>
        <View style={looks.row}>
          <TagFace label={form.name || 'Tag Name'} color={form.color} chosen />
        </View>
      </SheetBody>
      <View style={looks.widePair}>
        <Button title="Cancel" variant="secondary" onPress={finish} style={looks.grow} />
        <Button
          title="Create & Assign"
          icon="add-circle-outline"
          loading={saving}
          onPress={create}
          style={looks.grow}
        />
      </View>
    </BottomSheet>
  );
}
