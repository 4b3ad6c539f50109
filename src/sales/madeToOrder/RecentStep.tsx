/*
 * Lists earlier made-to-order items under a button that begins a new one. The builder supplies the
 * items, the lookup lists and any load error; the search text is the one piece of state kept here.
 * Each row is turned into a draft just to read the names of its choices, and a press hands the
 * item itself to the builder.
 */
import { useState } from 'react';
import { FlatList, Pressable, StyleSheet, Text, View } from 'react-native';
import { SectionHeading } from '@/ui/cards/SectionHeading';
import { SearchField } from '@/ui/fields/SearchField';
import { onGround } from '@/ui/ink';
import { Button, Currency } from '@/ui/kit';
import { LoadFailed } from '@/ui/notices/Notice';
import type { ScreenFrame } from '@/ui/screen/FloatingScreen';
import { theme } from '@/ui/theme';
import { draftOf } from './customDraft';
import type { CustomProductRecord } from './customProducts';
import type { CustomBuilder } from './useCustomBuilder';

/** Where the builder opens: with a new item, or with one like an earlier one. */
export function RecentStep({ builder, frame }: { builder: CustomBuilder; frame: ScreenFrame }) {
  const { recent, lists, errors, load, goTo, startFrom } = builder;
  // Kept as typed, because the field and the message about no results show it; the matching uses
  // the trimmed, lower-case form below, so " Oak " finds "Oak Table".
  const [search, setSearch] = useState('');
  const query = search.trim().toLowerCase();
  // The search field depends on the unfiltered items, so it stays in place when nothing matches.
  // In an empty list a typed query takes precedence over a load error, and with neither of them
  // nothing is shown below the header.
  return (
    <FlatList
      {...frame.scrollProps}
      data={recent.filter(({ name }) => name.toLowerCase().includes(query))}
      keyExtractor={(product) => product.id}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[styles.content, frame.contentInset]}
      renderItem={({ item }) => {
        // Going through draftOf gives the card the same names a new draft would get: the one
        // stored in the specification first, then the one found in the lists by id.
        const { category, material, finish } = draftOf(item, lists).choices;
        // A choice without a name becomes an empty array, which flatMap drops, so no stray
        // separator appears: Sofas and Teak without a finish read "Sofas • Teak".
        const made = [category, material, finish].flatMap((choice) => choice?.name ?? []);
        return <RecentCard product={item} made={made.join(' • ')} onPress={() => startFrom(item)} />;
      }}
      ListHeaderComponentStyle={styles.head}
      ListHeaderComponent={
        <>
          <Button
            title="Create New Custom Product"
            size="lg"
            fullWidth
            style={styles.create}
            onPress={() => goTo('category')}
          />
          {recent.length > 0 && (
            <>
              <SectionHeading title="Recently Created" />
              <SearchField
                accessibilityLabel="Search recent products"
                placeholder="Search recent products..."
                value={search}
                onChangeText={setSearch}
              />
            </>
          )}
        </>
      }
      ListEmptyComponent={
        query ? (
          <Text style={styles.nothing}>{`No results for "${search}"`}</Text>
        ) : errors.recent ? (
          <LoadFailed error={errors.recent} onRetry={() => void load()} />
        ) : null
      }
    />
  );
}

interface RecentCardProps {
  product: CustomProductRecord;
  /**
   * Joined names of the choices; empty if there are none, and the card then leaves the line out.
   */
  made: string;
  onPress: () => void;
}

/**
 * An item without a selling price shows an amount of 0.
 */
function RecentCard({ product, made, onPress }: RecentCardProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={product.name}
      onPress={onPress}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.names}>
        <Text style={styles.name}>{product.name}</Text>
        {made ? <Text style={styles.made}>{made}</Text> : null}
      </View>
      <Currency amount={product.selling_price ?? 0} size="sm" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  /** Leaves room for the label on a narrow phone. */
  create: { paddingHorizontal: theme.spacing.xs },
  content: { flexGrow: 1, gap: theme.spacing.xs, paddingHorizontal: theme.spacing.md },
  head: { gap: theme.spacing.sm, paddingTop: theme.spacing.md, paddingBottom: theme.spacing.xxs },
  nothing: { textAlign: 'center', fontSize: theme.fontSize.sm, color: onGround.hint },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.sm,
    padding: theme.spacing.sm,
    borderRadius: theme.radius.md,
    borderWidth: 1,
    borderColor: theme.colors.neutral.border,
    backgroundColor: theme.colors.neutral.white,
  },
  names: { flex: 1, gap: 2 },
  name: {
    fontSize: theme.fontSize.sm,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
  },
  made: { fontSize: theme.fontSize.xs, color: theme.colors.text.secondary },
  pressed: { opacity: 0.6 },
});
