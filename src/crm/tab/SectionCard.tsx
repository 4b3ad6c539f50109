/*
 * Supplies the building blocks the CRM cards share: a pressable that may be inert, a titled card,
 * a labelled number and a change against an earlier period. They hold no state and take their
 * handlers from outside. An undefined handler means the user has no access, so callers can pass
 * the result of a link straight in without checking it.
 */
import Feather from '@expo/vector-icons/Feather';
import type { ReactNode } from 'react';
import { Pressable, type PressableProps, StyleSheet, Text, View } from 'react-native';
import { FittedText } from '@/platform/FittedText';
import { TextLink } from '@/ui/buttons/TextLink';
import { IconTile } from '@/ui/cards/IconTile';
import type { IconName } from '@/ui/iconName';
import { Card, common } from '../cards';
import { CRM_PALETTE, type Tint, tinted } from './palette';

/** Everybody sees the figures; they are a button only for whoever may open what lies behind them. */
export function Link({
  onPress,
  style,
  children,
}: {
  /**
   * When undefined, the button role and the keyboard focus go as well, so assistive technology
   * isn't offered a button that does nothing.
   */
  onPress?: () => void;
  style?: PressableProps['style'];
  children: ReactNode;
}) {
  return (
    <Pressable accessibilityRole={onPress && 'button'} focusable={!!onPress} onPress={onPress} style={style}>
      {children}
    </Pressable>
  );
}

interface SectionCardProps {
  icon: IconName;
  tint: Tint;
  title: string;
  /** Makes the head a button. */
  onPress?: () => void;
  /**
   * Adds a text link inside the head, apart from onPress. Lists use this one, because their rows
   * are pressable themselves.
   */
  onViewAll?: () => void;
  children: ReactNode;
}

export function SectionCard({ icon, tint, title, onPress, onViewAll, children }: SectionCardProps) {
  const chevron = <Feather name="chevron-right" size={18} color={CRM_PALETTE.inkFaint} />;
  // Built once and wrapped below in either a Link or a plain View, so both kinds of card have the
  // same head. The children stay outside the wrapper, which keeps pressable rows from being nested
  // in a pressable head.
  const head = (
    <>
      <IconTile round icon={icon} {...tinted(tint)} />
      <Text style={[common.title, common.fill]}>{title}</Text>
      {onViewAll && (
        <TextLink
          title="View all"
          label={`View all ${title}`}
          iconAfter="feather:chevron-right"
          onPress={onViewAll}
        />
      )}
      {onPress && chevron}
    </>
  );
  return (
    <Card>
      {onPress ? (
        <Link onPress={onPress} style={common.row}>
          {head}
        </Link>
      ) : (
        <View style={common.row}>{head}</View>
      )}
      {children}
    </Card>
  );
}

/**
 * Grouped into one accessible element, so label and value are read together instead of as two
 * stops.
 */
export function Figure({ label, value }: { label: string; value: string }) {
  return (
    <View accessible accessibilityLabel={`${label}: ${value}`}>
      <Text style={common.small}>{label}</Text>
      <FittedText style={styles.figure}>{value}</FittedText>
    </View>
  );
}

/**
 * Null means there is nothing to compare with, which differs from 0: null shows a grey dash and
 * 'no prior period', 0 a green up arrow and '0%'. The arrow carries the sign, so the number drops
 * it: -12.4 becomes a red down arrow with '12%'.
 */
export function Delta({ pct, compareLabel }: { pct: number | null; compareLabel: string }) {
  const color = pct === null ? CRM_PALETTE.inkFaint : pct < 0 ? CRM_PALETTE.red : CRM_PALETTE.green;
  return (
    <View>
      <View style={common.tight}>
        {pct !== null && (
          <Feather
            name={pct < 0 ? 'arrow-down' : 'arrow-up'}
            accessibilityLabel={pct < 0 ? 'down' : 'up'}
            size={13}
            color={color}
          />
        )}
        <Text style={[common.strong, { color }]}>{pct === null ? '—' : `${Math.round(Math.abs(pct))}%`}</Text>
      </View>
      <Text style={common.small}>{pct === null ? 'no prior period' : compareLabel}</Text>
    </View>
  );
}

const styles = StyleSheet.create({ figure: { fontSize: 24, fontWeight: '800', color: CRM_PALETTE.ink } });
