/*
 * Puts an administration page into one of five states: loading, denied, error, empty or content.
 * `findState` returns the replacement for the content, or something falsy if the content may be
 * shown. With a replacement, the `Page` keeps its header but loses its children, footer and
 * scrolling; otherwise it gets all of its own props. The role comes from the store, so a page only
 * has to name its section.
 */
import type { ComponentProps, ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { selectWorkspaceAccess } from '@/accounts/userSelectors';
import { canOpenWorkspaceSection, type WorkspaceSection } from '@/accounts/workspaceRoles';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { LoadFailureNote, Page } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export const WORKSPACE_SCREEN_COPY = {
  retry: 'Try again',
  sectionUnavailable: 'This section isn’t available for your account.',
} as const;

/**
 * Props that aren't listed here belong to `Page` and are passed on to it when the content is
 * shown.
 */
interface WorkspaceScreenProps extends ComponentProps<typeof Page> {
  /** Only roles with access to this section see the page. */
  section?: WorkspaceSection;
  isLoading?: boolean;
  /** If set, an error is shown instead of the content. */
  error?: unknown;
  /** Replaces the usual text. */
  errorMessage?: string;
  /** Its button shows progress by `refreshing`. */
  onRetry?: () => void;
  isEmpty?: boolean;
  emptyTitle?: string;
  emptyMessage?: string;
}

/** The frame of all administration pages. Checks access, and shows the loading, error and empty states. */
export function WorkspaceScreen({
  section,
  isLoading = false,
  error,
  errorMessage,
  onRetry,
  isEmpty = false,
  emptyTitle,
  emptyMessage,
  ...page
}: WorkspaceScreenProps) {
  const { role, isProfilePending } = useAppSelector(selectWorkspaceAccess);
  const { colors } = useTheme();

  // The first match wins, so a user without access sees the denial even if the request failed too,
  // and an error hides the empty state.
  const findState = (): ReactNode => {
    // While the profile is pending the role can't be judged yet; without this test the denial
    // could show up first and then vanish. A page without a section doesn't wait for the profile.
    if (isLoading || (section && isProfilePending)) {
      return (
        <InPlace testID="workspace-screen-loading">
          <ActivityIndicator accessibilityLabel="Loading" color={colors.textLink} />
        </InPlace>
      );
    }
    if (section && !canOpenWorkspaceSection(role, section)) {
      return <InPlace testID="workspace-screen-denied" text={WORKSPACE_SCREEN_COPY.sectionUnavailable} />;
    }
    if (error) {
      return (
        <InPlace testID="workspace-screen-error">
          <LoadFailureNote text={errorMessage} />
          {onRetry && (
            <Button
              loading={page.refreshing}
              onPress={onRetry}
              size="medium"
              title={WORKSPACE_SCREEN_COPY.retry}
              variant="outlined"
            />
          )}
        </InPlace>
      );
    }
    // False if there is content, which the caller takes as "no replacement".
    return isEmpty && <InPlace testID="workspace-screen-empty" title={emptyTitle} text={emptyMessage} />;
  };

  const state = findState();
  if (!state) {
    // Without a footer the falsy value is passed on, so no empty wrapper with a test id appears.
    const footer = page.footer && (
      <View style={styles.footer} testID="workspace-screen-footer">
        {page.footer}
      </View>
    );
    return <Page {...page} footer={footer} />;
  }
  // Only the header's props and the test id are picked, so the footer and the pull to refresh
  // don't appear around a replacement. Scrolling is off so that the state can fill the page and be
  // centred.
  const { title, onBack, headerVariant, headerRight, headerRightWidth, testID } = page;
  return (
    <Page
      title={title}
      onBack={onBack}
      headerVariant={headerVariant}
      headerRight={headerRight}
      headerRightWidth={headerRightWidth}
      testID={testID}
      scrollable={false}
    >
      {state}
    </Page>
  );
}

interface InPlaceProps {
  testID: string;
  title?: string;
  text?: string;
  children?: ReactNode;
}

/**
 * Texts that aren't given take no place, so the loading state shows only its children and the
 * denial only its text.
 */
function InPlace({ testID, title, text, children }: InPlaceProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.state} testID={testID}>
      {title && (
        <Typography accessibilityRole="header" align="center" font="secondary" weight="600">
          {title}
        </Typography>
      )}
      {text && (
        <Typography align="center" color={colors.textSecondary}>
          {text}
        </Typography>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { gap: 8 },
  state: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 },
});
