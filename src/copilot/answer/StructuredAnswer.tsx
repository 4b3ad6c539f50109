// biome-ignore-all lint/suspicious/noArrayIndexKey: the parts of an answer have no ids, and never move.
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActionsBlock, type AnswerHandlers } from './ActionsBlock';
import type { AnswerBlock, AnswerStructure } from './answerFormat';
import { CalloutBlock } from './CalloutBlock';
import { InvestigationBlock } from './InvestigationBlock';
import { MetricBlock } from './MetricBlock';
import { readBlock } from './readAnswer';
import { TableBlock } from './TableBlock';

export function StructuredAnswer({
  structured,
  ...handlers
}: AnswerHandlers & { structured: AnswerStructure }) {
  // The blocks arrive unchecked. `readBlock` answers nothing for one that can't be drawn, and the
  // empty array makes `flatMap` drop it: a 'chart' between two good tables leaves two blocks. New
  // handlers alone don't cause another reading, as only `structured` is a dependency.
  const blocks = useMemo(() => structured.blocks.flatMap((block) => readBlock(block) ?? []), [structured]);
  if (!blocks.length) return null;
  return (
    <View style={styles.column}>
      {blocks.map((block, index) => (
        <DrawnBlock key={index} block={block} {...handlers} />
      ))}
    </View>
  );
}

/**
 * The `switch` narrows the block for the component that draws it. There is no default, so a type
 * added to `AnswerBlock` needs its own case here, or nothing is drawn for it.
 */
function DrawnBlock({ block, onAsk, onNavigate }: AnswerHandlers & { block: AnswerBlock }) {
  switch (block.type) {
    case 'metrics':
      return <MetricBlock block={block} onNavigate={onNavigate} />;
    case 'table':
      return <TableBlock block={block} />;
    case 'limits':
    case 'assumptions':
      return <CalloutBlock block={block} />;
    case 'actions':
      return <ActionsBlock block={block} onAsk={onAsk} onNavigate={onNavigate} />;
    case 'investigation':
      return <InvestigationBlock block={block} />;
  }
}

const styles = StyleSheet.create({ column: { gap: 10 } });
