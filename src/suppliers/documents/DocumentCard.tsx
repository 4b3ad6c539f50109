/*
 * Draws one supplier document with its type, size, state of verification, expiry and upload day.
 * Outside view mode it can be deleted or marked as verified, each after a question. The expiry
 * badge is worked out at render time from the tenant's current day, so it can change without the
 * record changing. A document has no edit button: its card takes no handler for one.
 */
import { StyleSheet, Text, View } from 'react-native';
import { tenantToday } from '@/app/company/tenantClock';
import { confirm } from '@/ui/asking/alerts';
import { cardStyles } from '@/ui/cards/cardStyles';
import { IconTile } from '@/ui/cards/IconTile';
import { LookBadge } from '@/ui/cards/LookBadge';
import { Badge, Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { dayMonthYear, dayOf } from '@/ui/time/dates';
import { useSingleRun } from '@/ui/useSingleRun';
import { DeleteAction } from '../cardParts';
import { askToRemove, changeRelation } from '../relations/relationChanges';
import { expiryOf, sizeText } from './documentRules';
import { deleteSupplierDocument, type SupplierDocumentRecord, verifySupplierDocument } from './documents';
import { documentTypeOf } from './documentTypes';

const { semantic, neutral, text } = theme.colors;
/**
 * The keys `expired`, `soon` and `later` are the answers of `expiryOf`, which indexes this table,
 * so they must stay the same in both places. Those three have no label because it depends on the
 * date and is supplied by `ExpiryBadge`.
 */
const BADGES = {
  verified: {
    label: 'Verified',
    icon: 'check-circle',
    color: semantic.success,
    background: semantic.successSoft,
  },
  expired: { icon: 'alert-circle', color: semantic.danger, background: semantic.dangerSoft },
  soon: { icon: 'clock', color: semantic.warning, background: semantic.warningSoft },
  later: { icon: 'clock', color: text.secondary, background: neutral.card },
} as const;

export function DocumentCard({
  document,
  isViewMode,
}: {
  document: SupplierDocumentRecord;
  isViewMode: boolean;
}) {
  const { id, file_name, is_verified, expiry_date, description } = document;
  // An unknown type is drawn as "Other Document".
  const type = documentTypeOf(document.document_type);
  const remove = () =>
    askToRemove('Delete Document', `Delete "${file_name}"?`, () => deleteSupplierDocument(id));
  // The question and the change form a single run, so `verifying` covers both and the button stays
  // disabled meanwhile. The inner `await` matters: without it the run would end while the change
  // was still under way. Declining the question changes nothing.
  const [handleVerify, verifying] = useSingleRun(async () => {
    if (await confirm('Verify Document', 'Mark this document as verified?', 'Verify'))
      await changeRelation(() => verifySupplierDocument(id));
  });
  // Exactly one of three things shows the verification: the "Verified" badge, a plain "Unverified"
  // badge in view mode, or the button that verifies. The expiry badge stands beside it and is left
  // out when there is no date. A missing or zero size reads "—", and 1536 bytes read "1.5 KB".
  return (
    <Card style={cardStyles.stack}>
      <View style={cardStyles.row}>
        <IconTile icon={type.icon} color={type.color} />
        <View style={cardStyles.fill}>
          <Text style={cardStyles.title}>{file_name}</Text>
          <Text style={cardStyles.detail}>
            {type.label} • {sizeText(document.file_size)}
          </Text>
        </View>
        {!isViewMode && <DeleteAction label={`Delete ${file_name}`} onPress={remove} />}
      </View>
      <View style={cardStyles.wrap}>
        {is_verified && <LookBadge look={BADGES.verified} />}
        {!is_verified && isViewMode && <Badge label="Unverified" />}
        {!is_verified && !isViewMode && (
          <Button
            title="Mark as Verified"
            variant="secondary"
            size="sm"
            disabled={verifying}
            onPress={handleVerify}
          />
        )}
        {expiry_date ? <ExpiryBadge date={expiry_date} /> : null}
      </View>
      {description ? (
        <Text numberOfLines={2} style={[cardStyles.detail, styles.description]}>
          {description}
        </Text>
      ) : null}
      <Text style={cardStyles.small}>Uploaded {dayMonthYear(new Date(document.created_at))}</Text>
    </Card>
  );
}

/**
 * Today is the tenant's day and not the device's. A date before today is expired, today up to 30
 * days ahead is soon, and from 31 days ahead it is later. An expired document reads just
 * "Expired", without its date.
 */
function ExpiryBadge({ date }: { date: string }) {
  // Empty when the stored text cannot be read as a day, in which case the label shows that text as
  // it is.
  const day = dayOf(date);
  const expiry = expiryOf(date, tenantToday());
  return (
    <LookBadge
      look={BADGES[expiry]}
      label={expiry === 'expired' ? 'Expired' : `Expires ${day ? dayMonthYear(day) : date}`}
    />
  );
}

const styles = StyleSheet.create({
  description: { fontStyle: 'italic' },
});
