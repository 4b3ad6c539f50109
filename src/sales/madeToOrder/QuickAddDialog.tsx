import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCurrentCompanyId } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { explain } from '@/sales/salesContext';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Kind } from './customDraft';
import { createEntry, findEntry } from './customLookups';
import type { CustomBuilder } from './useCustomBuilder';

const LABELS: Record<Kind, string> = {
  category: 'Category',
  subcategory: 'Subcategory',
  material: 'Material',
  finish: 'Finish',
  supplier: 'Supplier',
};

interface QuickAddDialogProps {
  kind: Kind;
  builder: CustomBuilder;
  onClose: () => void;
}

/** Adds a missing entry to one of the company's lists and goes on with it. */
export function QuickAddDialog({ kind, builder, onClose }: QuickAddDialogProps) {
  const [name, setName] = useState('');
  const [id] = useState(newId);
  const label = LABELS[kind];
  const wanted = name.trim();

  const [save, saving] = useSingleRun(async () => {
    const companyId = getCurrentCompanyId();
    const parentId = builder.draft.choices.category?.id;
    if (!wanted || !companyId || (kind === 'subcategory' && !parentId)) return;
    const entry = { companyId, kind, name: wanted, parentId };
    try {
      const existing = await findEntry(entry);
      // What a first try has written, although its answer got lost, is the new entry itself.
      if (existing && existing.id !== id) {
        const place = kind === 'subcategory' ? ' under this category' : '';
        showAlert('Already exists', `"${existing.name}" already exists${place}. Using it instead.`, [
          { text: 'Cancel', style: 'cancel' },
          {
            text: 'Use existing',
            onPress: () => {
              onClose();
              builder.take(kind, existing);
            },
          },
        ]);
        return;
      }
      const { data, error } = await createEntry(entry, id);
      if (!data) {
        showAlert('Error', explain(error, `Failed to create ${label.toLowerCase()}`));
        return;
      }
      builder.append(kind, data);
      onClose();
      builder.take(kind, data);
    } catch (error) {
      console.error('Failed to create item:', error);
      showAlert('Error', 'Failed to create item');
    }
  });

  return (
    <BottomSheet title={`Add New ${label}`} onClose={onClose}>
      <TextField
        autoFocus
        accessibilityLabel={`${label} name`}
        placeholder={`Enter ${label.toLowerCase()} name`}
        value={name}
        onChangeText={setName}
      />
      <View style={styles.buttons}>
        <Button title="Cancel" variant="ghost" onPress={onClose} />
        <Button
          title={saving ? 'Adding...' : 'Add'}
          loading={saving}
          disabled={!wanted}
          onPress={() => void save()}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
