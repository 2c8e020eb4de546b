import { Component, type ErrorInfo, type ReactNode } from 'react';
import { analytics } from '@/analytics';
import { describeCrash } from './crashReport';
import { ErrorFallback } from './ErrorFallback';

interface AppErrorBoundaryProps {
  children: ReactNode;
  onReset?: () => void;
}

interface AppErrorBoundaryState {
  /** An object around the error, because the error itself can be undefined. */
  failure: { error: unknown } | null;
}

/** Catches errors of the rendering that no screen has caught, and offers to build all screens anew. */
export class AppErrorBoundary extends Component<AppErrorBoundaryProps, AppErrorBoundaryState> {
  override state: AppErrorBoundaryState = { failure: null };

  static getDerivedStateFromError(error: unknown): AppErrorBoundaryState {
    return { failure: { error } };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    console.error('[AppErrorBoundary]', error, componentStack);
    try {
      analytics.logEvent('app_crash', describeCrash(error, componentStack));
    } catch (reportError) {
      // The error page must appear even if the report fails.
      console.warn('[AppErrorBoundary] The crash could not be reported', reportError);
    }
  }

  reset = () => {
    this.props.onReset?.();
    this.setState({ failure: null });
  };

  override render() {
    const { failure } = this.state;
    if (!failure) return this.props.children;
    return <ErrorFallback error={failure.error} resetErrorBoundary={this.reset} />;
  }
}
