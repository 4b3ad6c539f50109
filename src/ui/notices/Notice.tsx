/*
 * Fills the room of absent content with a centred column: a notice with a way out, a failed read,
 * or a spinner. LoadFailed only turns an error into words and an icon and passes them to Notice,
 * which draws them; Loading draws its own column from the same styles. Colours come from useInk
 * unless the caller gives one. Nothing here keeps state, so a retry is the caller's callback, and
 * the caller swaps the component when its read moves on.
 */
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { isNoNetwork, messageOf } from '@/app/backend/failures';
import { Glyph, type GlyphName } from '../Glyph';
import { useInk } from '../ink';
import { Button } from '../kit';
import { theme } from '../theme';

interface NoticeProps {
  icon?: GlyphName;
  /** In place of the colour that suits the background. */
  iconColor?: string;
  /** An emoji in place of the icon. */
  symbol?: string;
  title: string;
  message?: string;
  /**
   * Needs onAction beside it: with either one missing no button is drawn.
   */
  actionLabel?: string;
  actionIcon?: GlyphName;
  onAction?: () => void;
  /** Further ways out, below the action. */
  children?: ReactNode;
}

/** What a screen says when it has nothing to show, and what can be done about it. */
export function Notice({
  icon,
  iconColor,
  symbol,
  title,
  message,
  actionLabel,
  actionIcon,
  onAction,
  children,
}: NoticeProps) {
  const ink = useInk();
  // A symbol wins when an icon is given too. With neither, the tinted disc is still drawn, only
  // empty.
  return (
    <View style={styles.notice}>
      <View style={[styles.icon, { backgroundColor: ink.veil }]}>
        {symbol ? (
          <Text aria-hidden style={styles.symbol}>
            {symbol}
          </Text>
        ) : (
          icon && <Glyph name={icon} size={30} color={iconColor ?? ink.accent} />
        )}
      </View>
      <Text accessibilityRole="header" style={[styles.title, { color: ink.text }]}>
        {title}
      </Text>
      {message ? <Text style={[styles.message, { color: ink.hint }]}>{message}</Text> : null}
      {actionLabel && onAction && (
        <Button
          title={actionLabel}
          icon={actionIcon}
          variant="secondary"
          onPress={onAction}
          style={styles.action}
        />
      )}
      {children}
    </View>
  );
}

interface LoadFailedProps {
  error: unknown;
  title?: string;
  onRetry: () => void;
}

/** A read that failed. A lost network is called by its name, so that nobody takes it for an empty list. */
export function LoadFailed({ error, title = 'Could not load', onRetry }: LoadFailedProps) {
  // One test decides icon, title and message together, so a lost network also overrides the
  // caller's title: "Couldn't load order" becomes "No connection".
  const offline = isNoNetwork(error);
  return (
    <Notice
      icon={offline ? 'feather:wifi-off' : 'alert-circle-outline'}
      title={offline ? 'No connection' : title}
      message={offline ? 'Check your network and try again.' : messageOf(error)}
      actionLabel="Retry"
      onAction={onRetry}
    />
  );
}

/**
 * Without a label nothing is written under the spinner, but a screen reader still gets "Loading"
 * as its name.
 */
export function Loading({ label, color }: { label?: string; color?: string }) {
  const ink = useInk();
  return (
    <View style={styles.notice} accessibilityRole="progressbar" accessibilityLabel={label ?? 'Loading'}>
      <ActivityIndicator size="large" color={color ?? ink.spinner} />
      {label ? <Text style={[styles.message, { color: ink.hint }]}>{label}</Text> : null}
    </View>
  );
}

/**
 * The column grows into spare height instead of having a fixed one, so long texts can make it
 * taller. The disc is round because its radius is half of 64.
 */
const styles = StyleSheet.create({
  notice: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: theme.spacing.xs,
    paddingHorizontal: theme.spacing.xxl,
    paddingVertical: theme.spacing.huge,
  },
  icon: {
    width: 64,
    height: 64,
    borderRadius: 32,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: theme.spacing.xs,
  },
  symbol: { fontSize: 30, lineHeight: 40 },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    textAlign: 'center',
  },
  message: {
    maxWidth: 320,
    fontSize: theme.fontSize.sm,
    lineHeight: 20,
    textAlign: 'center',
  },
  action: { marginTop: theme.spacing.sm, minWidth: 140 },
});
