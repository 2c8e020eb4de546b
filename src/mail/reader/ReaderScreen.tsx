import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { RouteParams } from '@/navigation/paths';
import { htmlToPlainText } from '@/smartcards/htmlText';
import { GlassIconButton } from '@/ui/glass';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useGetMessageQuery } from '../lists/messageApi';
import { LetterPlaceholder } from './body/LetterPlaceholder';
import { buildEmailDetailsFromMessage } from './message/displayRecord';
import { UnlockSheets } from './message/UnlockSheets';
import { useFullBody } from './message/useFullBody';
import { useIsSettled } from './message/useIsSettled';
import { useLeave } from './message/useLeave';
import { useSeal } from './message/useSeal';
import type { ReaderRouteParams } from './types';

/** So long an answer counts as fresh. */
const FRESH_SECONDS = 600;

/** One message. Another one, or another way into the same, starts with nothing of the last. */
export function Reader({ route: { params } }: NativeStackScreenProps<RouteParams, 'Reader'>) {
  const { mailboxId, emailId, v2vUnlocked, passwordEncryption } = params;
  const proof = v2vUnlocked ? 'account' : passwordEncryption ? 'sender' : 'none';
  return <OpenLetter key={`${mailboxId}:${emailId}:${proof}`} params={params} />;
}

function OpenLetter({ params }: { params: ReaderRouteParams }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const leave = useLeave();
  const isSettled = useIsSettled();
  const request = { mailbox: params.mailboxId, id: Number.parseInt(params.emailId, 10) };
  const query = useGetMessageQuery(request, { refetchOnMountOrArgChange: FRESH_SECONDS });
  const message = query.data;
  const seal = useSeal(message, params, leave);
  const isBodyAwaited = useFullBody(message, query);
  const details = useMemo(
    () => (message ? buildEmailDetailsFromMessage(message, seal.content) : null),
    [message, seal.content],
  );
  const text = useMemo(
    () => (isSettled && details ? htmlToPlainText(details.html) : ''),
    [isSettled, details],
  );
  const isLoading = query.isLoading || isBodyAwaited || seal.isOpening || !isSettled;

  return (
    <View style={[styles.screen, { backgroundColor: colors.bgApp }]}>
      <View style={[styles.header, { backgroundColor: colors.bgSurface, paddingTop: insets.top + 8 }]}>
        <GlassIconButton icon="back" accessibilityLabel="Back" onPress={leave} />
        <Typography accessibilityRole="header" font="secondary" weight="600" style={styles.subject}>
          {message?.subject || 'No Subject'}
        </Typography>
      </View>
      <ScrollView
        style={[styles.letter, { backgroundColor: colors.bgSurface }]}
        contentContainerStyle={{ padding: 16, paddingBottom: insets.bottom + 24, gap: 16 }}
      >
        {details && <Typography weight="600">{details.from.name || 'Unknown'}</Typography>}
        {isLoading ? (
          <LetterPlaceholder />
        ) : seal.failure ? (
          <Typography align="center" color={colors.statusErrorMessage}>
            {seal.failure.text}
          </Typography>
        ) : (
          <Typography selectable>{text || 'No content'}</Typography>
        )}
      </ScrollView>
      <UnlockSheets message={message} question={seal.question} onUnlock={seal.unlock} onCancel={leave} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: {
    paddingHorizontal: 16,
    paddingBottom: 16,
    gap: 12,
    marginBottom: 4,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
  },
  subject: { fontSize: 30, lineHeight: 35, letterSpacing: -1.2 },
  letter: { flex: 1, borderTopLeftRadius: 24, borderTopRightRadius: 24 },
});
