/*
 * Holds the colours, text styles and layouts that the feed's screens and cards share, made for a
 * dark background. The two style sheets read feedColors, so a change to a colour there reaches
 * them as well as the components that use the palette directly.
 */
import { StyleSheet } from 'react-native';

/**
 * The card, elevated and border colours are translucent white: they lighten whatever lies beneath,
 * and stacked layers add up.
 */
export const feedColors = {
  background: '#070A09',
  card: 'rgba(255,255,255,0.055)',
  elevated: 'rgba(255,255,255,0.09)',
  border: 'rgba(255,255,255,0.11)',
  textPrimary: '#FFFFFF',
  textSecondary: '#AEBDB6',
  textMuted: '#7E8F87',
  accent: '#46D7A0',
  ctaBackground: '#0D6B50',
  ctaBorder: 'rgba(70,215,160,0.25)',
  ctaOnAccent: '#F5FFFB',
} as const;

/** Opaque versions, for what lies over other cards. */
export const feedSolid = { card: '#151817', elevated: '#1D201F' } as const;

/** How strongly the frosted surfaces blur what is behind them. */
export const glassIntensity = { band: 40, post: 28 } as const;

/**
 * The entry centred sets only the alignment and is meant to be combined with another text style.
 */
export const feedText = StyleSheet.create({
  headline: { fontSize: 26, lineHeight: 32, fontWeight: '800', color: feedColors.textPrimary },
  title: { fontSize: 18, fontWeight: '700', color: feedColors.textPrimary },
  strong: { fontSize: 14, fontWeight: '700', color: feedColors.textPrimary },
  body: { fontSize: 14, lineHeight: 20, color: feedColors.textSecondary },
  small: { fontSize: 12, color: feedColors.textSecondary },
  muted: { fontSize: 12, color: feedColors.textMuted },
  accent: { fontSize: 13, fontWeight: '700', color: feedColors.accent },
  eyebrow: { fontSize: 10.5, fontWeight: '700', letterSpacing: 1, color: feedColors.textMuted },
  centred: { textAlign: 'center' },
});

/**
 * In a row, fill claims the free space while shrink merely gives way when room is short. The entry
 * cover states its width and height besides the four edges, because a bundled image brings its own
 * pixel size, which would otherwise win over the edges.
 */
export const feedLayout = StyleSheet.create({
  screen: { flex: 1, backgroundColor: feedColors.background },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  spread: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  fill: { flex: 1, gap: 2 },
  shrink: { flexShrink: 1 },
  stack: { gap: 8 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  cover: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
  panel: {
    gap: 10,
    padding: 12,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: feedColors.border,
    backgroundColor: feedColors.card,
  },
});
