import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactElement, ReactNode } from 'react';
import { FlatList, Pressable, ScrollView, StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { onGround } from '@/ui/ink';
import { OptionDot } from '@/ui/list/OptionDot';
import { OptionMenu } from '@/ui/list/OptionMenu';
import { NotReady, OutOfDate } from '@/ui/read/ReadView';
import type { Read } from '@/ui/read/useRead';
import { BottomActionBar, type HeaderContent } from '@/ui/screen/FloatingHeader';
import { FloatingScreen, type ScreenFrame } from '@/ui/screen/FloatingScreen';
import { HEADER_GRADIENT } from '@/ui/screen/GradientHeader';
import type { MenuPlace } from '@/ui/screen/HeaderMenu';
import { theme } from '@/ui/theme';
import { shared } from './looks';

interface PageProps extends HeaderContent {
  /** Stands in a bar at the bottom. */
  footer?: ReactNode;
  /** Another one starts at the top again, with the header shown. */
  scrollKey?: string | number;
  children: ReactNode;
}

/** Cards that scroll between the header and a bar of buttons. */
export const Page = ({ footer, scrollKey, children, ...header }: PageProps) => (
  <FloatingScreen key={scrollKey} {...header}>
    {({ scrollProps: { onScroll, scrollEventThrottle }, contentInset }) => (
      <>
        <ScrollView
          onScroll={onScroll}
          scrollEventThrottle={scrollEventThrottle}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={[shared.page, contentInset]}
        >
          {children}
        </ScrollView>
        {footer && <BottomActionBar>{footer}</BottomActionBar>}
      </>
    )}
  </FloatingScreen>
);

interface CardListProps<Row> {
  frame: ScreenFrame;
  read: Omit<Read<unknown>, 'change'>;
  rows: Row[];
  card: (row: Row) => ReactElement;
  head?: ReactNode;
  /** What the rows come to. */
  foot?: string;
  empty?: ReactElement;
  loading?: string;
  failedTitle?: string;
  /** In place of the usual spinner or failure. */
  notReady?: ReactElement | false;
  /** Keeps the last row clear of a `FloatingButton`. */
  underButton?: boolean;
}

/** Rows that are read whole and narrowed on the phone. */
export function CardList<Row extends { id: string }>({
  frame,
  read,
  rows,
  card,
  head,
  foot,
  ...rest
}: CardListProps<Row>) {
  const { empty, loading, failedTitle, notReady, underButton } = rest;
  const { paddingTop, paddingBottom } = frame.contentInset;
  return (
    <FlatList
      {...frame.scrollProps}
      data={rows}
      keyExtractor={(row) => row.id}
      renderItem={({ item }) => card(item)}
      keyboardShouldPersistTaps="handled"
      refreshing={read.refreshing}
      onRefresh={() => void read.refresh()}
      contentContainerStyle={[
        shared.page,
        { paddingTop, paddingBottom: paddingBottom + (underButton ? 72 : 0) },
      ]}
      ListHeaderComponentStyle={shared.card}
      ListHeaderComponent={
        <>
          <OutOfDate flush read={read} />
          {head}
        </>
      }
      ListEmptyComponent={
        read.status === 'ready'
          ? empty
          : notReady || <NotReady read={read} loading={loading} failedTitle={failedTitle} />
      }
      ListFooterComponent={foot && rows.length ? <Text style={styles.foot}>{foot}</Text> : null}
    />
  );
}

export function FloatingButton({
  label,
  titled,
  onPress,
}: {
  label: string;
  titled?: boolean;
  onPress: () => void;
}) {
  const { bottom } = useSafeAreaInsets();
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      style={[styles.floating, { bottom: bottom + 20 }]}
    >
      <LinearGradient colors={HEADER_GRADIENT} style={styles.floatingFace}>
        <Ionicons name="add" size={26} color={onGround.text} />
        {titled && <Text style={styles.floatingText}>{label}</Text>}
      </LinearGradient>
    </Pressable>
  );
}

export interface DotFilter {
  key: string;
  label: string;
  dot: string;
}

interface DotMenuProps<Filter> extends MenuPlace {
  filters: readonly Filter[];
  selected: Filter;
  onSelect: (filter: Filter) => void;
}

export const DotMenu = <Filter extends DotFilter>({
  filters,
  selected,
  onSelect,
  ...menu
}: DotMenuProps<Filter>) => (
  <OptionMenu
    {...menu}
    options={filters.map(({ key, label, dot }) => ({ key, label, icon: <OptionDot color={dot} /> }))}
    selected={selected.key}
    onSelect={(key) => onSelect(filters.find((filter) => filter.key === key) ?? selected)}
  />
);

const styles = StyleSheet.create({
  foot: { paddingVertical: 8, fontSize: 13, textAlign: 'center', color: onGround.hint },
  floating: { position: 'absolute', right: 20, borderRadius: 28, ...theme.shadow.modal },
  floatingFace: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 56,
    paddingHorizontal: 15,
    borderRadius: 28,
  },
  floatingText: { paddingRight: 6, fontSize: 15, fontWeight: '700', color: onGround.text },
});
