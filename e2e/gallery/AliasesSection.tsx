/*
 * Signs a fixed account in and then offers the sheet of its aliases, with a line telling whose
 * mail is shown. The sheet and the EditAlias screen live in a small navigator of their own, and
 * the store carries the session and the selected alias between them.
 */
import { NavigationContainer, NavigationIndependentTree } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { View } from 'react-native';
import { userActions } from '@/accounts/authSlice';
import { hashSHA256 } from '@/accounts/keys';
import { MailboxAliasesSheet } from '@/addresses';
import { EditAlias } from '@/addresses/aliases/manage/EditAliasScreen';
import { authApi } from '@/auth/authApi';
import { userApi } from '@/auth/userApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { presentSheet, SheetName } from '@/ui/sheets';
import { Typography } from '@/ui/typography';
import { GalleryButton } from './GalleryButton';

const Stack = createNativeStackNavigator<{ Main: undefined; EditAlias: undefined }>();

const PASSWORD = 'Vorlix#2024';
const login = {
  isEnterprise: false,
  username: 'alice',
  password: hashSHA256(PASSWORD),
  deviceId: 'gallery',
  platform: 'android',
} as const;

function Main() {
  const dispatch = useAppDispatch();
  // With no alias selected the label reads "Mail of everything".
  const shown = useAppSelector(({ alias }) => alias.selected?.address ?? 'everything');
  const isSignedIn = useAppSelector(({ user }) => user.data !== null);

  // The steps build on each other: registering the session needs the id, seed phrase and xpub from
  // the login's answer. A failed login makes unwrap throw, so nothing is registered and no profile
  // is asked for.
  const signIn = async () => {
    const session = await dispatch(authApi.endpoints.login.initiate(login)).unwrap();
    const { id = '', encryptedSeedPhrase, xpub } = session;
    dispatch(userActions.registerAuthSession({ userId: id, encryptedSeedPhrase, xpub }));
    // Without unwrap, a failed profile request does not reject here.
    await dispatch(userApi.endpoints.getProfile.initiate());
  };
  return (
    <View>
      <GalleryButton name="Sign in" onPress={signIn} />
      {isSignedIn && (
        <>
          <Typography>{`Mail of ${shown}`}</Typography>
          <GalleryButton name="Lose the key" onPress={() => dispatch(userActions.setXpub(''))} />
          <GalleryButton name="Show aliases" onPress={() => presentSheet(SheetName.Aliases)} />
        </>
      )}
      <MailboxAliasesSheet />
    </View>
  );
}

/** The mailbox's sheet of addresses, for an account of the local service. */
export function AliasesSection() {
  // The independent tree lets this container be mounted within another navigation container, and
  // the fixed height gives the stack a bounded area inside the gallery.
  return (
    <View style={{ height: 700 }}>
      <NavigationIndependentTree>
        <NavigationContainer>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Main" component={Main} />
            <Stack.Screen name="EditAlias" component={EditAlias} />
          </Stack.Navigator>
        </NavigationContainer>
      </NavigationIndependentTree>
    </View>
  );
}
