/*
 * Shows the sheet from which a message is translated or its original is brought back. The parent
 * owns the languages and the translated state; this code reports taps and results through
 * callbacks. `handleTranslate` sends the request, drops an answer that comes after a change of
 * account, and hands the translated HTML to the parent. The two pills don't choose a language
 * themselves but ask the parent to open the selection for their side.
 */
import type { Ref } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { guardAccount } from '@/accounts/accountGuard';
import type { ApiError } from '@/api/types';
import { Touchable } from '@/ui/controls';
import { useFittingText } from '@/ui/controls/useFittingText';
import { GlassIconButton } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import {
  AS_HIGH_AS_CONTENT,
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetComponent,
  type BottomSheetHandle,
  BottomSheetHeader,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { type TranslateLanguage, useTranslateMessageMutation } from '../aiApi';
import { AI_SHEET_TITLE } from '../sheetStyles';

/**
 * Tells which of the two languages is being chosen, both here and in the language list.
 */
export type LanguageSide = 'from' | 'to';

interface TranslationProps {
  /** Null: the service detects the language. */
  fromLanguage: TranslateLanguage | null;
  /**
   * Null until a target is chosen. Unlike the source it can't be detected, so the request is
   * refused without it.
   */
  toLanguage: TranslateLanguage | null;
  /**
   * Sent along with `messageId`, since ids repeat between folders.
   */
  mailbox: string;
  messageId: number;
  /**
   * Turns the main button from "Translate" into "Show original".
   */
  isTranslated: boolean;
  onOpenLanguageSelect: (side: LanguageSide) => void;
  /**
   * Gets HTML that is never empty. The sheet doesn't close itself afterwards; that is left to the
   * parent.
   */
  onTranslateComplete: (html: string) => void;
  onShowOriginal: () => void;
  onClose: () => void;
}

interface TranslateBottomSheetProps extends TranslationProps {
  ref?: Ref<BottomSheetHandle>;
}

export function TranslateBottomSheet({ ref, ...translation }: TranslateBottomSheetProps) {
  return (
    <BottomSheetComponent
      ref={ref}
      detents={AS_HIGH_AS_CONTENT}
      contentStyle={styles.sheet}
      accessibilityLabel="Translate message"
    >
      <Translation {...translation} />
    </BottomSheetComponent>
  );
}

function Translation(props: TranslationProps) {
  const { fromLanguage, toLanguage, mailbox, messageId, isTranslated, onOpenLanguageSelect } = props;
  const { colors } = useTheme();
  const scrollY = useSharedValue(0);
  // While `isLoading` is true the button has no press handler and shows a spinner, so a second tap
  // can't send the request twice.
  const [translateMessage, { isLoading }] = useTranslateMessageMutation();

  const handleTranslate = async () => {
    // Comes first because going back to the original needs neither a target language nor a
    // request.
    if (isTranslated) return props.onShowOriginal();
    if (!toLanguage) return showErrorToast('Please select target language');
    // Taken before the await, so that it stands for the account that asked for the translation.
    const account = guardAccount();
    // Spreading null adds nothing: without a source language the request has no `from` field at
    // all, and the service detects it.
    const { data, error } = await translateMessage({
      ...(fromLanguage && { from: fromLanguage.lang }),
      to: toLanguage.lang,
      mailbox,
      id: messageId,
    });
    // The user may have switched accounts while the request ran. Then neither its error nor its
    // text concerns what is on the screen now.
    if (!account.isCurrent()) return;
    if (error) {
      // HTTP status 429 means too many requests. Waiting helps there, so it gets its own message.
      const isBusy = (error as ApiError).status === 429;
      showErrorToast(
        isBusy ? 'Too many requests. Try again later' : 'Something went wrong, please try again later',
      );
    } else if (data?.result?.html) {
      props.onTranslateComplete(data.result.html);
    }
  };

  return (
    <View>
      <BottomSheetHeader
        placement="overlay"
        title="Translate message"
        titleStyle={AI_SHEET_TITLE}
        topInset={4}
        scrollY={scrollY}
        right={
          <GlassIconButton icon="close" iconSize={17} accessibilityLabel="Close" onPress={props.onClose} />
        }
      />
      <View style={styles.content}>
        <View style={styles.languages}>
          <LanguagePill
            label="Translate from"
            name={fromLanguage?.name ?? 'Detect language'}
            onPress={() => onOpenLanguageSelect('from')}
          />
          <Glyph name="arrow-right" size={24} color={colors.iconPrimary} />
          <LanguagePill
            label="Translate to"
            name={toLanguage?.name ?? 'Select language'}
            onPress={() => onOpenLanguageSelect('to')}
          />
        </View>
        <Touchable
          aria-busy={isLoading}
          onPress={isLoading ? undefined : handleTranslate}
          style={[styles.button, { backgroundColor: colors.buttonPrimary }, isLoading && styles.busy]}
        >
          {isLoading ? (
            <ActivityIndicator
              size="small"
              color={colors.buttonPrimaryText}
              accessibilityLabel="Translating"
            />
          ) : (
            <Typography weight="500" color={colors.buttonPrimaryText}>
              {isTranslated ? 'Show original' : 'Translate'}
            </Typography>
          )}
        </Touchable>
        <Typography align="center" color={colors.textTertiary} style={styles.disclaimer}>
          AI-translated. May contain inaccuracies
        </Typography>
      </View>
    </View>
  );
}

interface LanguagePillProps {
  label: string;
  name: string;
  onPress: () => void;
}

/**
 * Both pills share the row's width equally through `flex: 1`. A long name has to fit on one line,
 * hence the fitting text. The accessibility label joins both parts, such as "Translate to:
 * German", because the visible name alone doesn't tell the side.
 */
function LanguagePill({ label, name, onPress }: LanguagePillProps) {
  const { colors } = useTheme();
  const fitting = useFittingText(PILL_FONT_SIZE, 0.7);
  return (
    <Touchable
      accessibilityLabel={`${label}: ${name}`}
      onPress={onPress}
      style={[styles.pill, { borderColor: colors.borderDividerInSettings }]}
    >
      <Typography {...fitting} align="center" numberOfLines={1} style={styles.pillText}>
        {name}
      </Typography>
    </Touchable>
  );
}

/**
 * Used for the fitting and for the style, which have to agree. It must stand above `styles`, which
 * reads it while the module loads; `LanguagePill` reads it later, when it renders.
 */
const PILL_FONT_SIZE = 17;

const styles = StyleSheet.create({
  sheet: { paddingTop: 0 },
  content: { paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP, paddingHorizontal: 16, paddingBottom: 16 },
  languages: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 16 },
  pill: { flex: 1, borderWidth: 1, borderRadius: 100, paddingVertical: 8, paddingHorizontal: 10 },
  pillText: { fontSize: PILL_FONT_SIZE },
  button: { height: 54, borderRadius: 12, alignItems: 'center', justifyContent: 'center', marginBottom: 8 },
  busy: { opacity: 0.6 },
  disclaimer: { fontSize: 15, lineHeight: 20 },
});
