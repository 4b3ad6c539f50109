import { Component, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { messageOf } from '@/app/backend/failures';
import { feedLayout, feedText } from './feedTheme';

/** Shows a short text in place of a card that fails to draw, so that the rest of the feed stays. */
export class FeedCardBoundary extends Component<{ cardId: string; children: ReactNode }> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    console.warn(`[feed] card ${this.props.cardId} failed to render: ${messageOf(error)}`);
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    return (
      <View style={[feedLayout.panel, styles.box]}>
        <Text style={[feedText.body, feedText.centred]}>This card could not be displayed.</Text>
      </View>
    );
  }
}

const styles = StyleSheet.create({ box: { alignSelf: 'stretch', paddingVertical: 20 } });
