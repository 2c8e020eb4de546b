import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmailList, type EmailListProps } from './EmailList';
import { EmptyState } from './EmptyState';
import { ListSurface } from './ListSurface';
import { LoadingPlaceholder } from './LoadingPlaceholder';

interface MainMailContentProps extends EmailListProps {
  /** The folder's first page is still awaited. */
  isInitialLoading: boolean;
  hasAppliedFilter: boolean;
  onResetFilters: () => void;
}

/** The list of one folder. What stands in its place while it is empty lies over it: it can still be pulled down to refresh. */
export const MainMailContent = memo(function MainMailContent(props: MainMailContentProps) {
  const { emails, folderType, isInitialLoading, hasAppliedFilter, contentBottomInset } = props;
  const standIn = isInitialLoading ? (
    <LoadingPlaceholder />
  ) : (
    <EmptyState
      folderType={folderType}
      hasAppliedFilter={hasAppliedFilter}
      contentBottomInset={contentBottomInset}
      onResetFilters={props.onResetFilters}
    />
  );
  return (
    <ListSurface>
      <EmailList {...props} />
      {emails.length === 0 && (
        <View style={[StyleSheet.absoluteFill, { pointerEvents: isInitialLoading ? 'none' : 'box-none' }]}>
          {standIn}
        </View>
      )}
    </ListSurface>
  );
});
