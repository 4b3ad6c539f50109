/*
 * Draws the states in which a screen has no content: a general notice, a failed read and a running
 * one. A failed read is a notice whose icon and wording depend on whether the network is gone,
 * always with a retry. The loading state shares the notice's centred layout, so content does not
 * jump when one replaces the other.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { isNoNetwork, messageOf } from '@/app/failures';
import type { IconName } from './iconName';
import { Button } from './kit';
import { theme } from './theme';

/**
 * The action needs both its label and its handler; with only one of them no button appears.
 */
interface NoticeProps {
  icon: IconName;
  title: string;
  message?: string;
  actionLabel?: string;
  onAction?: () => void;
  /** Further ways out, below the action. */
  children?: ReactNode;
}

/** What a screen says when it has nothing to show, and what can be done about it. */
export function Notice({ icon, title, message, actionLabel, onAction, children }: NoticeProps) {
  // The icon repeats nothing that the title does not say; the title is marked as a header for
  // screen readers.
  return (
    <View style={styles.notice}>
      <View style={styles.icon}>
        <Ionicons name={icon} size={30} color={theme.colors.brand.primary} />
      </View>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {message ? <Text style={styles.message}>{message}</Text> : null}
      {actionLabel && onAction && (
        <Button title={actionLabel} variant="secondary" onPress={onAction} style={styles.action} />
      )}
      {children}
    </View>
  );
}

/**
 * `title` applies only to failures other than a lost network, which brings its own wording.
 */
interface LoadFailedProps {
  error: unknown;
  title?: string;
  onRetry: () => void;
}

/** A read that failed. A lost network is called by its name, so that nobody takes it for an empty list. */
export function LoadFailed({ error, title = 'Could not load', onRetry }: LoadFailedProps) {
  // Decides icon, title and message together. Offline, the error's own text is left out in favour
  // of advice; otherwise `messageOf` supplies it.
  const offline = isNoNetwork(error);
  return (
    <Notice
      icon={offline ? 'cloud-offline-outline' : 'alert-circle-outline'}
      title={offline ? 'No connection' : title}
      message={offline ? 'Check your network and try again.' : messageOf(error)}
      actionLabel="Retry"
      onAction={onRetry}
    />
  );
}

/**
 * A label is both shown and read out. Without one only the spinner is visible, and a screen reader
 * hears 'Loading'.
 */
export function Loading({ label }: { label?: string }) {
  return (
    <View style={styles.notice} accessibilityRole="progressbar" accessibilityLabel={label ?? 'Loading'}>
      <ActivityIndicator size="large" color={theme.colors.brand.primary} />
      {label ? <Text style={styles.message}>{label}</Text> : null}
    </View>
  );
}

/**
 * `notice` grows to fill its parent, which is what centres the content on a screen. The icon's
 * radius is half its side of 64, making a circle.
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
    backgroundColor: theme.colors.brand.primarySoft,
  },
  title: {
    fontSize: theme.fontSize.lg,
    fontWeight: theme.fontWeight.semibold,
    color: theme.colors.text.primary,
    textAlign: 'center',
  },
  message: {
    maxWidth: 320,
    fontSize: theme.fontSize.sm,
    lineHeight: 20,
    color: theme.colors.text.secondary,
    textAlign: 'center',
  },
  action: { marginTop: theme.spacing.sm, minWidth: 140 },
});
