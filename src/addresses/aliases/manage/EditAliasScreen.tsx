/*
 * Hosts the alias editor as a full screen and puts the account check in front of its changes.
 * EditAlias reads the route and needs an alias there; AliasPage then creates one editor and hands
 * it to both the header button and the details, so they share one form and one editing state. When
 * the editor wants to send something it calls proveAccess, which goes on directly or opens the
 * AccessGate mounted at the end of the page.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'react-redux';
import type { Paths, RouteParams } from '@/navigation/paths';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import type { StoreState } from '@/store/state';
import { EdgeBlur } from '@/ui/edgeFade';
import { Page } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { AccessGate, type AccessGateHandle } from '../AccessGate';
import { AliasDetails } from './AliasDetails';
import { EditButton } from './EditButton';
import { useAliasEditor } from './useAliasEditor';

type EditAliasParams = RouteParams[typeof Paths.EditAlias];

const EDIT_ALIAS = {
  title: 'Edit alias',
  description: 'To edit the alias, you need to verify your access to the account.',
  message: 'Confirm access to edit alias',
};

/** Edits one alias, opened from the mailbox. The user confirms the account before a change is sent. */
export function EditAlias() {
  // The params are typed as possibly absent, so a route opened without an alias ends in the "Alias
  // not found" page. AliasPage is a separate component because its hooks need an alias from the
  // first render.
  const { params } = useRoute<RouteProp<{ EditAlias: Partial<EditAliasParams> | undefined }>>();
  if (params?.alias) return <AliasPage alias={params.alias} initialIntent={params.initialIntent} />;
  return (
    <Page contentContainerStyle={styles.missing} title="Manage alias">
      <Typography align="center">Alias not found</Typography>
    </Page>
  );
}

function AliasPage({ alias, initialIntent }: EditAliasParams) {
  const { bottom } = useSafeAreaInsets();
  const { colors } = useTheme();
  const { getState } = useStore<StoreState>();
  const gate = useRef<AccessGateHandle>(null);
  // The intent "deactivate" starts the form with the switch off; any other intent passes
  // undefined, which keeps the stored state.
  const editor = useAliasEditor(alias, {
    close: useLeaveScreen(),
    isActive: initialIntent === 'deactivate' ? false : undefined,
    // Saving passes only `goOn`. The switch also passes `takeBack`, because it has already moved
    // when the question appears and must return if the user cancels.
    proveAccess: (goOn, takeBack) => {
      // The state is read at the moment of the call, so a password that reached the store after
      // the last render still counts and spares the question.
      if (getState().user.password) goOn();
      else gate.current?.ask({ ...EDIT_ALIAS, onVerified: goOn, onCancel: takeBack });
    },
  });
  // The content's bottom padding exceeds the height of the fade by 4: with an inset of 34 it is
  // 138 against 134, so the last row can be scrolled clear of the blur.
  return (
    <View style={styles.page}>
      <Page
        contentContainerStyle={{ paddingBottom: bottom + 104 }}
        headerRight={<EditButton {...editor} />}
        headerRightWidth={72}
        title="Manage alias"
      >
        <AliasDetails {...editor} />
      </Page>
      <View style={[styles.fade, { height: bottom + 100 }]}>
        <EdgeBlur edge="bottom" fallbackColor={colors.bgApp} />
      </View>
      <AccessGate ref={gate} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  missing: { flexGrow: 1, justifyContent: 'center' },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'none' },
});
