/*
 * Draws the opening of an answer: a badge with the agent's name on one line, then the headline if
 * there is one, then the narrative as Markdown.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';
import { MarkdownText } from '../markdown/MarkdownText';
import { night } from '../night';
import { look } from './blockStyles';

interface AnswerIntroProps {
  /**
   * An empty string falls back to the fixed name too, because the check is `||` and not `??`.
   */
  agentTitle?: string;
  /**
   * No `Text` is drawn for a missing or empty headline.
   */
  headline?: string;
  narrative: string;
}

export function AnswerIntro({ agentTitle, headline, narrative }: AnswerIntroProps) {
  return (
    <View style={look.stack}>
      <View style={look.row}>
        <View style={styles.badge}>
          <Ionicons name="sparkles" size={11} color={night.bright} />
        </View>
        <Text numberOfLines={1} style={styles.agent}>
          {agentTitle || 'VORKA'}
        </Text>
      </View>
      {headline ? <Text style={[look.title, styles.headline]}>{headline}</Text> : null}
      <MarkdownText>{narrative}</MarkdownText>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { padding: 4, borderRadius: 10, backgroundColor: night.accentFill },
  agent: { flexShrink: 1, fontSize: 12, fontWeight: '700', color: night.accent },
  headline: { fontSize: 16 },
});
