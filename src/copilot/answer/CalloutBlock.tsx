// biome-ignore-all lint/suspicious/noArrayIndexKey: the parts of an answer have no ids, and never move.
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { night } from '../night';
import type { Block } from './answerFormat';
import { look } from './blockStyles';

/** What the assistant can't tell, or what it has taken for granted. */
export function CalloutBlock({ block }: { block: Block<'limits' | 'assumptions'> }) {
  // The check on `type` also narrows the block, so each component gets the fields of its own kind.
  return block.type === 'limits' ? <Limit {...block} /> : <Assumptions {...block} />;
}

/**
 * Kind 'capability' is told as something the assistant can't do. Any other kind, or none, is told
 * as a gap in the data. Only the icon and the title depend on it.
 */
function Limit({ kind, message, alternative }: Block<'limits'>) {
  const isUnable = kind === 'capability';
  return (
    <View style={[look.card, styles.limit]}>
      <View style={look.row}>
        <Ionicons
          name={isUnable ? 'construct-outline' : 'information-circle-outline'}
          size={16}
          color={night.accent}
        />
        <Text style={look.title}>{isUnable ? "What I can't do yet" : 'Data gap'}</Text>
      </View>
      <Text style={look.text}>{message}</Text>
      {alternative ? <Text style={[look.text, styles.alternative]}>{alternative}</Text> : null}
    </View>
  );
}

/**
 * Each item becomes a line such as "label: value", with a tag if it names a source. 'ledger' gives
 * the tag the good colours and 'assumed' the warning ones, while any other source, such as
 * 'model', keeps the plain ones. A comparison that fails puts `false` into the style array, which
 * React Native skips.
 */
function Assumptions({ items }: Block<'assumptions'>) {
  return (
    <View style={[look.card, styles.assumptions]}>
      <View style={look.row}>
        <Ionicons name="bulb-outline" size={16} color={night.warning} />
        <Text style={look.title}>Assumptions</Text>
      </View>
      {items.map(({ label, value, source }, index) => (
        <View key={index} style={look.row}>
          <Text style={[look.text, styles.assumption]}>
            {label}: <Text style={styles.value}>{value}</Text>
          </Text>
          {source ? (
            <Text
              style={[
                styles.tag,
                source === 'ledger' && styles.ledger,
                source === 'assumed' && styles.assumed,
              ]}
            >
              {source}
            </Text>
          ) : null}
        </View>
      ))}
    </View>
  );
}

/**
 * `ledger` and `assumed` hold colours only and come after `tag` in the array, where the later
 * style wins. `assumption` takes the free width, so a long value wraps and leaves room for the
 * tag.
 */
const styles = StyleSheet.create({
  limit: { backgroundColor: night.accentVeil },
  alternative: { color: night.accent },
  assumptions: { backgroundColor: night.warningVeil },
  assumption: { flex: 1, color: night.muted },
  value: { fontWeight: '700', color: night.bright },
  tag: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    fontSize: 11,
    color: night.text,
    backgroundColor: night.card,
  },
  ledger: { color: night.good, backgroundColor: night.goodVeil },
  assumed: { color: night.warning, backgroundColor: night.warningVeil },
});
