/*
 * Lays out the screen on which a letter is written. `useComposer` holds the form and the actions,
 * and the component hands them down to the header, the address fields, the editor, the files
 * button and the sheets. Focus and blur of the editor and presses on the header go back as events
 * to `foldingHead.tell`, which decides whether the head is folded. An open address field (`entry`)
 * covers head and editor, which stay mounted underneath.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import Animated, { css, cubicBezier, Easing, FadeOut } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ATTACHMENTS_PILL_HEIGHT } from '@/attachments';
import { listAttached } from '@/mail/outbox/files/textPictures';
import { hasComposerVisibleContent } from '@/mail/outbox/html/composerHtml';
import { getTravellingQuote } from '@/mail/outbox/html/letterHtml';
import { SecureV2VPasswordBottomSheet, type SecureV2VPasswordBottomSheetHandle } from '@/mail/sealed';
import type { RouteParams } from '@/navigation/paths';
import { KeyboardRoom, useIsKeyboardUp } from '@/platform/keyboardRoom';
import { getNavBarClearance } from '@/ui/controls';
import { useIsSideways, useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { ComposerAttachments, FADE_ABOVE } from './attachments/ComposerAttachments';
import { ComposerEditor } from './editor/ComposerEditor';
import { writePictureStyles } from './editor/pictures';
import { EncryptionSheets } from './encryption/EncryptionSheets';
import { ComposerEncryptionPicker } from './fields/ComposerEncryptionPicker';
import { ComposerFields } from './fields/ComposerFields';
import { ComposerTo } from './fields/ComposerTo';
import { ComposerHeader } from './header/ComposerHeader';
import { ToolsOverEditor, ToolsOverScreen } from './tools/WritingTools';
import { useComposer } from './useComposer';

/** Between the attachments button and the keyboard. */
const KEYBOARD_GAP = 8;

/**
 * Several children come and go by their own flags. The editor and the files button wait for
 * `isEditorReady`; the button also goes while an address field is open or the assistant is active.
 * `ComposerTo` has the field as its key, so a change from `to` to `cc` mounts a new one and
 * carries over no state of its own.
 */
export function Composer({ route: { params } }: NativeStackScreenProps<RouteParams, 'Composer'>) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const composer = useComposer(params);
  const { mode, form, entry, foldingHead, closeEntry, tools } = composer;
  const { assistant, grammar } = tools;
  const [isTyping, setTyping] = useState(false);
  // While the assistant writes, its text covers the letter. The user can't type there, so the head unfolds.
  useEffect(() => {
    // `headNeeded` also makes a focused text give up its focus. The end of the writing sends no
    // event, so the head stays unfolded until the user types again.
    if (assistant.isBusy) foldingHead.tell('headNeeded');
  }, [assistant.isBusy, foldingHead.tell]);
  // Both lists are built again only when the form gets another attachments array, so that a change
  // to the text alone doesn't give the editor new picture styles.
  const pictures = useMemo(() => writePictureStyles(form.attachments), [form.attachments]);
  const attached = useMemo(() => listAttached(form.attachments), [form.attachments]);
  // Null while the quote isn't locked, as the password sheet is mounted only for a locked one.
  const quoteLock = useRef<SecureV2VPasswordBottomSheetHandle>(null);

  const isEntryOpen = entry !== null;
  // Decides whether the editor keeps room at its end for the files button. An open address field
  // takes the button away, so no room is kept then.
  const hasFilesBar = attached.length > 0 && !isEntryOpen;
  const isKeyboardOpen = useIsKeyboardUp();
  // Held sideways, the paper keeps at least 40% of the height instead of 25%.
  const isSideways = useIsSideways();
  // Space below the files button while the keyboard is closed. The editor's inset uses the same
  // value, so that the last line can scroll clear of the button: a clearance of 34 gives 56, and
  // the text ends with the button's height + 56 + 28 of room. With the keyboard open, 8 takes the
  // place of 56.
  const bottomInset = getNavBarClearance(insets.bottom) + 22;
  // Runs on a press on the header, and when something inside the folded head gets the focus. An
  // open address field is closed too, because it would go on covering the unfolded head.
  const showHead = useStableCallback(() => {
    if (isEntryOpen) closeEntry();
    foldingHead.tell('headNeeded');
  });
  // The typing ends before the sheet is presented. Once the password is verified, the sheet calls
  // `composer.unlockQuote`, and it leaves the screen when `isQuoteLocked` turns false.
  const unlockQuote = useStableCallback(() => {
    composer.stopTyping();
    quoteLock.current?.present();
  });
  // `isTyping` is for the tools over the editor and follows the focus alone. The head needs more
  // than this event: it folds only if the keyboard is up as well.
  const followFocus = useStableCallback(() => {
    setTyping(true);
    foldingHead.tell('editorFocused');
  });
  // The blur alone doesn't unfold the head. It comes back with a later event, such as the keyboard
  // going away.
  const followBlur = useStableCallback(() => {
    setTyping(false);
    foldingHead.tell('editorBlurred');
  });

  return (
    <Animated.View style={[styles.screen, foldingHead.backgroundStyle]}>
      <KeyboardRoom style={styles.screen}>
        <ComposerHeader
          subject={form.subject}
          paddingTop={insets.top}
          isSideways={isSideways}
          dividerStyle={foldingHead.dividerStyle}
          isFormValid={composer.hasRecipients}
          isSending={composer.isSending}
          onCancel={composer.cancel}
          onSend={composer.handleSend}
          onPress={showHead}
          onAddAttachments={composer.addAttachments}
          onOpenSignatureMenu={composer.openSignatureMenu}
          onToggleWritingAssistant={tools.openAssistant}
          onCheckGrammar={grammar.check}
          isGrammarChecking={grammar.isLoading}
          isReplyMode={assistant.isReplyMode}
          stopTyping={composer.stopTyping}
        />
        <View style={styles.body}>
          {/* An open address field covers all of this. */}
          <View aria-hidden={isEntryOpen} style={styles.body}>
            <Animated.View
              aria-hidden={foldingHead.isCollapsed}
              onLayout={foldingHead.onHeadLayout}
              onFocus={foldingHead.isCollapsed ? showHead : undefined}
              style={[styles.head, foldingHead.headStyle, foldingHead.isCollapsed && styles.folded]}
            >
              <ScrollView
                alwaysBounceVertical={false}
                contentContainerStyle={styles.fields}
                keyboardShouldPersistTaps="handled"
                style={styles.shrinking}
              >
                <ComposerFields
                  selectedFrom={form.selectedFrom}
                  to={form.to}
                  cc={form.cc}
                  bcc={form.bcc}
                  subject={form.subject}
                  hideSubject={mode === 'reply' || mode === 'replyAll' || mode === 'forward'}
                  openField={entry?.field}
                  onSelectFrom={composer.setSender}
                  onChangeSubject={composer.setSubject}
                  onChangeRecipients={composer.setRecipients}
                  onOpenEntry={composer.openEntry}
                />
                <ComposerEncryptionPicker
                  encryptionType={form.encryption.encryptionType}
                  isLocked={form.encryption.isLocked}
                  onPress={composer.encryption.openTypes}
                />
              </ScrollView>
            </Animated.View>
            <View style={[styles.paper, isSideways && styles.inSight, { backgroundColor: colors.bgSurface }]}>
              {composer.isEditorReady && (
                <ComposerEditor
                  ref={composer.editor}
                  html={form.html}
                  onHtmlChange={composer.setHtml}
                  blockquoteHtml={getTravellingQuote(form)}
                  isQuoteLocked={composer.isQuoteLocked}
                  onUnlockQuote={unlockQuote}
                  pictures={pictures}
                  onEditorFocus={followFocus}
                  onEditorBlur={followBlur}
                  onGrammar={grammar.hear}
                  contentBottomInset={
                    hasFilesBar
                      ? ATTACHMENTS_PILL_HEIGHT + (isKeyboardOpen ? KEYBOARD_GAP : bottomInset) + FADE_ABOVE
                      : 0
                  }
                />
              )}
              <ToolsOverEditor
                tools={tools}
                isTyping={isTyping}
                isLetterEmpty={composer.isTextKnown && !hasComposerVisibleContent(form.html)}
              />
            </View>
          </View>
          {entry && (
            <Animated.View
              exiting={disappearing}
              style={[styles.entry, { backgroundColor: colors.bgApp }, appearing]}
            >
              <ComposerTo
                key={entry.field}
                entry={entry}
                recipients={form[entry.field]}
                onChangeEntry={composer.changeEntry}
                onChangeRecipients={(recipients) => composer.setRecipients(entry.field, recipients)}
                onClose={closeEntry}
              />
            </Animated.View>
          )}
        </View>
      </KeyboardRoom>
      {composer.isEditorReady && !isEntryOpen && !assistant.isAssistantActive && (
        <ComposerAttachments
          attachments={attached}
          onRemove={composer.removeAttachment}
          bottomInset={bottomInset}
          keyboardGap={KEYBOARD_GAP}
          onOpen={composer.stopTyping}
        />
      )}
      {(assistant.isAssistantActive || tools.isSecurityMounted) && <ToolsOverScreen tools={tools} />}
      {composer.encryption.isMounted && <EncryptionSheets {...composer.encryption.sheets} />}
      {composer.isQuoteLocked && (
        <SecureV2VPasswordBottomSheet
          ref={quoteLock}
          onPasswordVerified={composer.unlockQuote}
          onCancel={() => {}}
        />
      )}
    </Animated.View>
  );
}

/**
 * `folded` keeps the faded head from taking touches meant for the text that has come up over it.
 * The head isn't unmounted, so its fields keep their state while it is folded.
 */
const styles = StyleSheet.create({
  screen: { flex: 1 },
  body: { flex: 1 },
  // With many recipients, or on a phone held sideways, the head scrolls, so that the text stays in sight.
  head: { flexShrink: 1 },
  shrinking: { flexGrow: 0, flexShrink: 1 },
  fields: { gap: 4, paddingVertical: 4 },
  folded: { pointerEvents: 'none' },
  paper: { flex: 1, minHeight: '25%', overflow: 'hidden', borderTopLeftRadius: 24, borderTopRightRadius: 24 },
  inSight: { minHeight: '40%' },
  entry: { ...StyleSheet.absoluteFill, paddingTop: 4 },
});

/** Fast at first, then slower. */
const EASE_OUT = [0.33, 1, 0.68, 1] as const;
/**
 * The address field starts almost opaque, so it hides the fields below from the first frame and
 * only the last 4% fades in.
 */
const { appearing } = css.create({
  appearing: {
    animationName: { from: { opacity: 0.96 }, to: { opacity: 1 } },
    animationDuration: 220,
    animationTimingFunction: cubicBezier(...EASE_OUT),
  },
});
/**
 * Leaving takes a Reanimated exit animation: `exiting` keeps the view on screen after React has
 * removed it, which a style on that view can't do.
 */
const disappearing = FadeOut.duration(180).easing(Easing.bezier(...EASE_OUT));
