// biome-ignore-all lint/suspicious/noArrayIndexKey: the parts of an answer have no ids, and never move.
import { Text, View } from 'react-native';
import type { OpenRoute } from '@/app/navigation/openInApp';
import { insightTarget } from '../links/insightLinks';
import type { Block } from './answerFormat';
import { look } from './blockStyles';
import { Suggestion } from './Suggestion';

export interface AnswerHandlers {
  onAsk: (question: string) => void;
  /** Opens a screen. Without it, only the actions that ask a question are shown. */
  onNavigate?: OpenRoute;
}

export function ActionsBlock({ block, onAsk, onNavigate }: AnswerHandlers & { block: Block<'actions'> }) {
  const chips = block.items.flatMap(({ label, prompt, deepLink }, index) => {
    if (prompt)
      return <Suggestion key={index} icon="chatbubble-outline" text={label} onPress={() => onAsk(prompt)} />;
    const target = insightTarget(deepLink);
    if (!onNavigate || !target) return [];
    return (
      <Suggestion
        key={index}
        icon="open-outline"
        text={label}
        onPress={() => onNavigate(target.route, target.params)}
      />
    );
  });
  if (!chips.length) return null;
  return (
    <View style={look.stack}>
      <Text style={look.eyebrow}>Suggested actions</Text>
      <View style={look.wrap}>{chips}</View>
    </View>
  );
}
