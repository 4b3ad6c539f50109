/*
 * Gives a supplier's tag screen its list and the actions on it. The list joins the company's tags
 * with those assigned to this supplier, and each tag carries a flag for that. Toggling and
 * deleting write first and patch the loaded list only afterwards, so a failed write leaves it as
 * it was. Creating goes through a recorder that supplies the id, and the list is read again when
 * no success was reported.
 */
import { messageOf } from '@/app/backend/failures';
import { confirm, showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { useNewRecord } from '@/ui/saving/useNewRecord';
import { tryChange } from '../relations/relationChanges';
import {
  assignTagToSupplier,
  createSupplierTag,
  deleteSupplierTag,
  fetchSupplierTagAssignments,
  fetchSupplierTags,
  removeTagFromSupplier,
  type SupplierTagRecord,
} from './tags';

export type ShownTag = SupplierTagRecord & { isAssigned: boolean };
export type TagForm = Record<'name' | 'color' | 'description', string>;
export type SupplierTags = ReturnType<typeof useSupplierTags>;

async function loadTags(supplierId: string): Promise<ShownTag[]> {
  const [all, assigned] = await Promise.all([fetchSupplierTags(), fetchSupplierTagAssignments(supplierId)]);
  // A set keeps the match to one lookup per tag. Tags that are not assigned stay in the list with
  // false.
  const ids = new Set(assigned.map(({ id }) => id));
  return all.map((tag) => ({ ...tag, isAssigned: ids.has(tag.id) }));
}

/** The company's tags as this supplier carries them. They are read once; each change shows when it has been answered. */
export function useSupplierTags(supplierId: string) {
  const tags = useRead({
    question: ['suppliers', 'tags', supplierId],
    read: () => loadTags(supplierId),
    fresh: true,
    logAs: 'Failed to load tags:',
  });
  const without = (all: ShownTag[], id: string) => all.filter((tag) => tag.id !== id);

  async function setAssigned(id: string, isAssigned: boolean) {
    // A rejected write throws here, so the list below keeps its old flag.
    await (isAssigned ? assignTagToSupplier : removeTagFromSupplier)(supplierId, id);
    tags.change((all) => all.map((tag) => (tag.id === id ? { ...tag, isAssigned } : tag)));
  }

  const handleToggleTag = ({ id, isAssigned }: ShownTag) =>
    tryChange(() => setAssigned(id, !isAssigned), 'Failed to update tag');

  async function handleDeleteTag({ id, name, is_system }: ShownTag) {
    if (is_system) return showAlert('Cannot Delete', 'System tags cannot be deleted');
    const question = `Delete "${name}"? This will remove it from all suppliers.`;
    // Deleting reaches beyond this supplier, hence the question; declining ends here with nothing
    // written.
    if (!(await confirm('Delete Tag', question, 'Delete', 'destructive'))) return;
    if (await tryChange(() => deleteSupplierTag(id))) tags.change((all) => without(all, id));
  }

  const { record, saving } = useNewRecord();
  async function handleCreateTag(form: TagForm, onCreated: () => void) {
    const name = form.name.trim();
    // Set only in `saved`. After a refusal or a lost answer it is still false, and the list is
    // read again.
    let isConfirmed = false;
    await record({
      what: `the tag “${name}”`,
      write: (id) =>
        createSupplierTag({ name, color: form.color, description: form.description.trim() }, id, supplierId),
      saved(tag) {
        isConfirmed = true;
        // Any entry with this id is dropped before the new one is appended, so a tag that a reread
        // has already brought in does not stand twice.
        tags.change((all) => [...without(all, tag.id), { ...tag, isAssigned: true }]);
        onCreated();
      },
      refusal: (error) => ['Error', messageOf(error, 'Failed to create tag')],
    });
    // The tag may have been stored although no answer came.
    if (!isConfirmed) tags.retry();
  }

  return { read: tags, handleToggleTag, handleDeleteTag, handleCreateTag, isCreating: saving };
}
