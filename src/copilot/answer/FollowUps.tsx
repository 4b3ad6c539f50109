/*
 * Offers questions to ask next, and draws nothing without any. The `Set` drops repeats, because
 * each question is also its chip's key and keys must be unique.
 */
import { Text, View } from 'react-native';
import { look } from './blockStyles';
import { Suggestion } from './Suggestion';

export function FollowUps({ items, onAsk }: { items?: string[]; onAsk: (question: string) => void }) {
  if (!items?.length) return null;
  return (
    <View style={look.stack}>
      <Text style={look.muted}>What would you like to do next?</Text>
      {[...new Set(items)].map((question) => (
        <Suggestion key={question} icon="arrow-forward" text={question} onPress={() => onAsk(question)} />
      ))}
    </View>
  );
}
