/*
 * Draws the closing screen and chooses its ways out by whether an account is still signed in. A
 * signed-in user gets the button to continue first and the creation of a profile second; otherwise
 * creating a profile comes first and signing in second. The back action and the button for
 * continuing or signing in share one handler, so they lead to the same place.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { Paths, type RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { WorkspaceScreen } from '../kit';
import { WORKSPACE_DELETED_COPY } from './deletionTexts';

/** Shown after the organisation was deleted: leads to another account on this device, or to sign-in. */
export function WorkspaceDeleted({ navigation }: NativeStackScreenProps<RouteParams, 'WorkspaceDeleted'>) {
  const { colors } = useTheme();
  const isSignedIn = useAppSelector(userSelectors.isAuthenticated);
  // Goes back if there is a screen below this one. Otherwise the stack is replaced by one route,
  // so that this screen can't be reached again by going back.
  const leave = () => {
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.reset({ index: 0, routes: [{ name: isSignedIn ? Paths.Main : Paths.SignIn }] });
  };
  // When signed out, the stack is rebuilt with two routes and index 1 active: sign-up is on top,
  // and going back from it leads to sign-in instead of this screen.
  const createProfile = () => {
    if (isSignedIn) navigation.navigate(Paths.SignUp);
    else navigation.reset({ index: 1, routes: [{ name: Paths.SignIn }, { name: Paths.SignUp }] });
  };

  const { title, description, createPrivateProfile, signIn, continue: goOn } = WORKSPACE_DELETED_COPY;
  // Built once for both footers, with the quieter look when it is the second choice. The key lets
  // React recognise the button when it changes places.
  const create = (
    <Button
      key="create"
      fullWidth
      onPress={createProfile}
      testID="workspace-deleted-create-private-profile"
      textColor={isSignedIn ? colors.textPrimary : undefined}
      title={createPrivateProfile}
      variant={isSignedIn ? 'text' : 'primary'}
    />
  );
  return (
    <WorkspaceScreen
      contentContainerStyle={styles.content}
      onBack={leave}
      testID="workspace-deleted"
      title=""
      footer={
        isSignedIn ? (
          <>
            <Button fullWidth onPress={leave} testID="workspace-deleted-continue" title={goOn} />
            {create}
          </>
        ) : (
          <>
            {create}
            <Button
              fullWidth
              onPress={leave}
              testID="workspace-deleted-sign-in"
              textColor={colors.textPrimary}
              title={signIn}
              variant="text"
            />
          </>
        )
      }
    >
      <View style={[styles.badge, { backgroundColor: colors.bgSurface }]}>
        <Icon name="aliases" size={44} />
      </View>
      <Typography accessibilityRole="header" align="center" font="secondary" variant="h1" weight="700">
        {title}
      </Typography>
      <Typography align="center" color={colors.textSecondary}>
        {description}
      </Typography>
    </WorkspaceScreen>
  );
}

/**
 * Growing to the full height lets short content sit in the centre.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16 },
  badge: { width: 88, height: 88, borderRadius: 44, alignItems: 'center', justifyContent: 'center' },
});
