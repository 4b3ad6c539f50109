/*
 * Turns an insight's claims and action options into a visual, figures and buttons. A single claim
 * has its audit read here, which feeds the visual, the figures and the explanation at the end;
 * with several claims none is read, and each gets its own verify chip. While the audit is missing,
 * the other parts are drawn without it. Presses are only reported through onAction and onVerify,
 * so the parent decides what opens.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import type { InsightDeckItem } from '@/app/assistant/assistantRecords';
import { useAppNavigation } from '@/app/navigation/navigation';
import { useClaimAudit } from '@/copilot/claims/useClaimAudit';
import { compactMoney } from '@/ui/amounts/money';
import { IconButton } from '@/ui/buttons/IconButton';
import { FeedButton, FeedChip, Line } from '../feedKit';
import { keyed } from '../feedTexts';
import { feedColors, feedLayout, feedText } from '../feedTheme';
import { type CardAction, cardActions } from './cardActions';
import { figureCells } from './claimFigures';
import { InsightStoryVisual } from './InsightStoryVisual';
import { chipMetric } from './insightLabels';

export interface InsightEvidenceProps {
  card: InsightDeckItem;
  accent: string;
  onAction: (action: CardAction) => void;
  /**
   * Receives the claim's id, not the name under which the card lists it.
   */
  onVerify: (claimId: string) => void;
}

/** The lower half of an insight's card: the records behind its figure, and buttons to act on it or verify it. */
export function InsightEvidence({ card, accent, onAction, onVerify }: InsightEvidenceProps) {
  const claims = Object.entries(card.claim_ids ?? {});
  // Only a lone claim can stand for the card's figure: { one: '1' } gives '1', while two claims or
  // none give undefined, which also hides the shield button.
  const claimId = claims.length === 1 ? claims[0]?.[1] : undefined;
  // Called even without an id, because hooks must run in the same order at each render.
  const read = useClaimAudit(claimId, 300_000);
  // After a failure any data still held is ignored, so no figure rests on it.
  const audit = read.failed ? undefined : read.data;
  // The unit is known only once the audit is there, so amounts may be written differently after it
  // arrives.
  const money = (amount: number) => compactMoney(amount, audit?.claim.unit);
  const cells = figureCells(chipMetric(card), audit, money);
  const { routeNames } = useAppNavigation().getState();
  const { primary, extras } = cardActions(card.action_options, routeNames);

  // The filling view stays even without a primary action and so keeps the shield at the right
  // edge. The conditions on claimId and basis use a ternary because an empty string left by &&
  // would be text outside a Text, which React Native rejects.
  return (
    <>
      <InsightStoryVisual audit={audit} accent={accent} money={money} />
      {cells.length > 0 && (
        <View style={styles.cells}>
          {keyed(cells).map(([at, { value, label }]) => (
            <View key={at} style={[styles.cell, at > 0 && styles.divided]}>
              <Line fit style={[feedText.title, feedText.centred, styles.value]}>
                {value}
              </Line>
              <Line lines={3} style={[feedText.small, feedText.centred]}>
                {label}
              </Line>
            </View>
          ))}
        </View>
      )}
      {primary || claimId ? (
        <View style={feedLayout.row}>
          <View style={feedLayout.fill}>
            {primary && <FeedButton arrow label={primary.label} onPress={() => onAction(primary)} />}
          </View>
          {claimId ? (
            <IconButton
              look="veiled"
              icon="shield-checkmark-outline"
              label="Verify this number — see the records it was added up from"
              onPress={() => onVerify(claimId)}
            />
          ) : null}
        </View>
      ) : null}
      {claims.length > 1 && (
        <View style={feedLayout.wrap}>
          {claims.map(([name, id]) => (
            <FeedChip
              key={name}
              icon="shield-checkmark-outline"
              label={`Verify ${name.replaceAll('_', ' ')}`}
              onPress={() => onVerify(id)}
            />
          ))}
        </View>
      )}
      {keyed(extras).map(([at, action]) => (
        <FeedButton key={at} quiet label={action.label} onPress={() => onAction(action)} />
      ))}
      {audit?.definition?.basis ? (
        <View style={[feedLayout.panel, styles.note]}>
          <Ionicons name="bulb-outline" size={18} color={accent} />
          <View style={feedLayout.fill}>
            <Text style={feedText.strong}>What this number means</Text>
            <Text style={[feedText.small, styles.basis]}>{audit.definition.basis}</Text>
          </View>
        </View>
      ) : null}
    </>
  );
}

/**
 * The cells share the width equally. Each one but the first gets divided, so lines appear only
 * between neighbours.
 */
const styles = StyleSheet.create({
  cells: {
    flexDirection: 'row',
    paddingVertical: 12,
    borderTopWidth: 1,
    borderBottomWidth: 1,
    borderColor: feedColors.border,
  },
  cell: { flex: 1, gap: 2, paddingHorizontal: 4 },
  divided: { borderLeftWidth: 1, borderColor: feedColors.border },
  value: { lineHeight: 24 },
  note: { flexDirection: 'row' },
  basis: { lineHeight: 17 },
});
