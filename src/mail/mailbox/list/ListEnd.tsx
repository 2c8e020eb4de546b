import type { ComponentProps } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import type { LiveList } from '../main/useCommittedList';
import { EmptyState } from './EmptyState';
import { FailedState } from './FailedState';
import { LoadingPlaceholder } from './LoadingPlaceholder';
import type { ListState } from './pageContent';

interface ListEndProps extends ComponentProps<typeof EmptyState> {
  end: ListState['end'];
  hasRows: boolean;
  /** Null on all pages but the committed folder's. */
  live: LiveList | null;
}

/**
 * What stands below the last row, or in the place of all rows. It is part of the scrolling content, so that the user can
 * pull it down. A screen reader reads it out when it changes.
 */
export function ListEnd({ end, hasRows, live, folderType, hasAppliedFilter }: ListEndProps) {
  const { colors } = useTheme();
  return (
    <View accessibilityLiveRegion="polite" style={!hasRows && styles.whole}>
      {end === 'failed' && (
        <FailedState
          hasRows={hasRows}
          isTrying={live?.beginning.isUnderWay || live?.nextPage.isUnderWay || false}
          onRetry={live?.onRetry}
        />
      )}
      {end === 'loading' && hasRows && (
        <ActivityIndicator accessibilityLabel="Loading more" color={colors.textLink} style={styles.more} />
      )}
      {end === 'loading' && !hasRows && <LoadingPlaceholder />}
      {end === 'final' && !hasRows && (
        <EmptyState folderType={folderType} hasAppliedFilter={hasAppliedFilter} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ whole: { flexGrow: 1 }, more: { padding: 16 } });
