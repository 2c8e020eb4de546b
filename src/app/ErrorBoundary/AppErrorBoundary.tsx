import { Component, type ErrorInfo, type ReactNode } from 'react';
import { analytics } from '@/analytics';
import { describeCrash } from './crashReport';
import { ErrorFallback } from './ErrorFallback';

interface AppErrorBoundaryProps {
  children: ReactNode;
  onReset?: () => void;
}

interface AppErrorBoundaryState {
  /** In a box, since nothing can be thrown as well. */
  failure: { error: unknown } | null;
}

/** Catches what no screen caught while it was drawn, and offers to build everything anew. */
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
      // The apology must show whatever becomes of the report.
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
