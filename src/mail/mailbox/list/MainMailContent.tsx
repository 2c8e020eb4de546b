import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { EmailList, type EmailListProps } from './EmailList';
import { EmptyState } from './EmptyState';
import { LoadingPlaceholder } from './LoadingPlaceholder';

interface MainMailContentProps extends EmailListProps {
  /** The folder's first page is still awaited. */
  isInitialLoading: boolean;
  hasAppliedFilter: boolean;
  onResetFilters: () => void;
}

/** The list of one folder, or what stands in its place. */
export const MainMailContent = memo(function MainMailContent(props: MainMailContentProps) {
  const { emails, folderType, isInitialLoading, hasAppliedFilter, contentBottomInset } = props;
  const { colors } = useTheme();
  // Once there was a list it stays: an empty one can still be pulled down to refresh.
  const hadRows = useRef(false);
  if (emails.length > 0) hadRows.current = true;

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
    <View style={[styles.surface, { backgroundColor: colors.bgSurface }]}>
      {hadRows.current && <EmailList {...props} />}
      {emails.length === 0 && (
        <View style={[StyleSheet.absoluteFill, { pointerEvents: isInitialLoading ? 'none' : 'box-none' }]}>
          {standIn}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  surface: {
    flex: 1,
    marginTop: 4,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    overflow: 'hidden',
  },
});
