/*
 * Asks for the name of a missing list entry, then either offers an entry that already bears that
 * name or creates a new one. A press on Add runs the checks, the lookup and the write in that
 * order. A new entry is appended to the builder's lists before it becomes the choice, while an
 * existing one is chosen once the user agrees. Leaving through Cancel or the sheet itself also
 * reads the lists again.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCurrentCompanyId } from '@/app/backend/client';
import { messageOf } from '@/app/backend/failures';
import { showAlert } from '@/ui/asking/alerts';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { TextField } from '@/ui/fields/TextField';
import { Button } from '@/ui/kit';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { theme } from '@/ui/theme';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Kind, LookupEntry } from './customDraft';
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
  const label = LABELS[kind];
  const { record, id } = useNewRecord();
  // Trimmed once, so a name of blanks counts as empty: it disables Add and is never looked up or
  // written.
  const wanted = name.trim();

  /** Reads the lists again: an entry whose answer got lost may be among them now. */
  function close() {
    builder.readLists();
    onClose();
  }

  const [save, saving] = useSingleRun(async () => {
    const companyId = getCurrentCompanyId();
    const parentId = builder.draft.choices.category?.id;
    // A type must hang under a category, so nothing is sent until one is chosen. For the other
    // kinds parentId goes along, but findEntry and createEntry leave it out of account.
    if (!wanted || !companyId || (kind === 'subcategory' && !parentId)) return;
    const entry = { companyId, kind, name: wanted, parentId };
    // A failed lookup is logged and yields undefined, so it does not stop the entry from being
    // created.
    const existing = await findEntry(entry).catch(console.error);
    // With this id it is the entry of an earlier press whose answer got lost.
    if (existing && existing.id !== id.current) return offer(existing);
    await record({
      what: `the ${label.toLowerCase()} “${wanted}”`,
      write: (newId) => createEntry(entry, newId),
      saved(added) {
        builder.append(kind, added);
        take(added);
      },
      refusal: (error) => ['Error', messageOf(error, `Failed to create ${label.toLowerCase()}`)],
    });
  });

  function take(entry: LookupEntry) {
    onClose();
    builder.take(kind, entry);
  }

  function offer(existing: LookupEntry) {
    // Types are looked up within the chosen category, so the message claims no more than that.
    const place = kind === 'subcategory' ? ' under this category' : '';
    showAlert('Already exists', `"${existing.name}" already exists${place}. Using it instead.`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Use existing', onPress: () => take(existing) },
    ]);
  }

  return (
    <BottomSheet title={`Add New ${label}`} onClose={close}>
      <TextField
        autoFocus
        accessibilityLabel={`${label} name`}
        placeholder={`Enter ${label.toLowerCase()} name`}
        value={name}
        onChangeText={setName}
      />
      <View style={styles.buttons}>
        <Button title="Cancel" variant="ghost" onPress={close} />
        <Button
          title={saving ? 'Adding...' : 'Add'}
          disabled={saving || !wanted}
          // Dimmed twice, the word could hardly be read.
          style={saving && { opacity: 1 }}
          onPress={() => void save()}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.spacing.xs },
});
