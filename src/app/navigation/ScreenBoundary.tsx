import { Component, type ReactNode } from 'react';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';

interface ScreenBoundaryProps {
  navigation: { canGoBack: () => boolean; goBack: () => void };
  children: ReactNode;
}

/** Stands around each screen: one that fails to draw itself says so and leaves a way back, and the rest of the app goes on. */
export class ScreenBoundary extends Component<ScreenBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render() {
    const { navigation, children } = this.props;
    if (!this.state.hasFailed) return children;
    const onBack = navigation.canGoBack() ? navigation.goBack : undefined;
    return (
      <NoticeScreen title="Something Went Wrong" onBack={onBack}>
        <Notice
          icon="alert-circle-outline"
          title="This page can't be shown"
          message="Try again, or go back and open it anew."
          actionLabel="Try Again"
          onAction={() => this.setState({ hasFailed: false })}
        />
      </NoticeScreen>
    );
  }
}

/** For a navigator's `screenLayout`. */
export const withinBoundary = (props: ScreenBoundaryProps) => <ScreenBoundary {...props} />;
