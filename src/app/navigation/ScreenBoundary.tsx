import { Component, type ReactNode } from 'react';
import { messageOf } from '@/app/backend/failures';
import { Notice } from '@/ui/notices/Notice';
import { NoticeScreen } from '@/ui/notices/NoticeScreen';

interface ScreenBoundaryProps {
  navigation: { canGoBack: () => boolean; goBack: () => void };
  children: ReactNode;
}

/** Stands around each screen: one that fails to draw itself says so and leaves a way back, and the rest of the app goes on. */
export class ScreenBoundary extends Component<ScreenBoundaryProps, { why: string | null }> {
  override state = { why: null };

  static getDerivedStateFromError = (failure: unknown) => ({ why: messageOf(failure).slice(0, 200) });

  override render() {
    const { navigation, children } = this.props;
    const { why } = this.state;
    if (why === null) return children;
    const onBack = navigation.canGoBack() ? navigation.goBack : undefined;
    return (
      <NoticeScreen title="Something Went Wrong" onBack={onBack}>
        <Notice
          icon="alert-circle-outline"
          title="This page can't be shown"
          message={`Try again, or go back and open it anew.\n\n${why}`}
          actionLabel="Try Again"
          onAction={() => this.setState({ why: null })}
        />
      </NoticeScreen>
    );
  }
}

/** For a navigator's `screenLayout`. */
export const withinBoundary = (props: ScreenBoundaryProps) => <ScreenBoundary {...props} />;
