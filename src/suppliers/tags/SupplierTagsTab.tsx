/*
 * Shows a supplier's tags in two cards, assigned and available, and lets the user move them
 * between the two, delete them or create new ones. `useSupplierTags` supplies one list with an
 * `isAssigned` mark and the handlers; both cards are filtered from that list at every render, so a
 * changed mark is enough to move a chip. In view mode the chips don't react and the create button
 * is gone.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, Text, View } from 'react-native';
import { useSheet } from '@/ui/asking/useSheet';
import { cardStyles } from '@/ui/cards/cardStyles';
import { DetailCard } from '@/ui/cards/DetailCard';
import { IconFact } from '@/ui/cards/IconFact';
import { Badge, Button } from '@/ui/kit';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import { useSingleRun } from '@/ui/useSingleRun';
import type { RelationTabProps } from '../relations/RelationList';
import { useFields } from '../relations/useFields';
import { TagFace } from './TagFace';
import { NEW_TAG, TagSheet } from './TagSheet';
import { colorOf } from './tagColors';
import { type ShownTag, type SupplierTags, useSupplierTags } from './useSupplierTags';

export function SupplierTagsTab({ supplierId, isViewMode, paddingBottom }: RelationTabProps) {
  const [sheet, open] = useSheet<null>();
  const tags = useSupplierTags(supplierId);
  // The typed text is held here and not in the sheet, which is unmounted on closing; that way it
  // is still there when the sheet opens again. The hooks must also stay above the early return,
  // since React needs them to run in the same order at each render.
  const fields = useFields(NEW_TAG);
  const { read } = tags;
  if (read.status !== 'ready')
    return <NotReady read={read} loading="Loading tags..." failedTitle="Failed to load tags" />;

  const assigned = read.data.filter(({ isAssigned }) => isAssigned);
  const available = read.data.filter(({ isAssigned }) => !isAssigned);
  // A chip that changes cards gets a new parent, so React mounts it afresh there and its busy
  // state starts over.
  const chips = (shown: ShownTag[]) => (
    <View style={cardStyles.wrap}>
      {shown.map((tag) => (
        <TagChip key={tag.id} tag={tag} tags={tags} isViewMode={isViewMode} />
      ))}
    </View>
  );
  return (
    <ScrollView
      contentContainerStyle={[cardStyles.page, { paddingBottom }]}
      keyboardShouldPersistTaps="handled"
    >
      <OutOfDate read={read} flush />
      <DetailCard
        title="Assigned Tags"
        icon="pricetags-outline"
        action={<Badge label={String(assigned.length)} status="approved" />}
      >
        {assigned.length ? (
          chips(assigned)
        ) : (
          <>
            <IconFact icon="pricetag-outline">No tags assigned</IconFact>
            {!isViewMode && <Text style={cardStyles.small}>Tap tags below to assign them</Text>}
          </>
        )}
      </DetailCard>
      <DetailCard
        title="Available Tags"
        icon="add-circle-outline"
        action={
          !isViewMode && (
            <Button title="Create Tag" variant="secondary" size="sm" icon="add" onPress={() => open(null)} />
          )
        }
      >
        {available.length ? (
          chips(available)
        ) : (
          <IconFact icon="checkmark-circle-outline">All tags assigned!</IconFact>
        )}
      </DetailCard>
      <DetailCard title="Tips" icon="information-circle-outline">
        <Text style={cardStyles.detail}>• Tap a tag to assign/remove it</Text>
        <Text style={cardStyles.detail}>• Long press to delete custom tags</Text>
        <Text style={cardStyles.detail}>
          <Ionicons name="lock-closed" size={12} /> indicates system tags (cannot be deleted)
        </Text>
      </DetailCard>
      {sheet && <TagSheet key={sheet.id} fields={fields} tags={tags} onClose={sheet.close} />}
    </ScrollView>
  );
}

/**
 * Without `onPress`, `TagFace` disables its `Pressable`, and a disabled one ignores long presses
 * too. View mode therefore rules out deleting as well as toggling, though `onLongPress` is passed
 * either way.
 */
function TagChip({ tag, tags, isViewMode }: { tag: ShownTag; tags: SupplierTags; isViewMode: boolean }) {
  // Each chip has a run of its own, so while one tag is being saved the others can still be
  // tapped.
  const [toggle, busy] = useSingleRun(() => tags.handleToggleTag(tag));
  return (
    <TagFace
      label={tag.name}
      color={colorOf(tag.color)}
      chosen={tag.isAssigned}
      locked={tag.is_system}
      busy={busy}
      onPress={isViewMode ? undefined : toggle}
      onLongPress={() => tags.handleDeleteTag(tag)}
    />
  );
}
