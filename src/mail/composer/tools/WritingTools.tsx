/*
 * Draws the writing tools in two layers that share one `tools` object and keep no state of their
 * own. `ToolsOverEditor` puts the prompt, the grammar suggestion and the preview of the generated
 * text over the letter, while `ToolsOverScreen` holds the assistant's bar and the sheets. A
 * request that starts in the bar or the refine sheet shows its result in the preview, because both
 * layers read the same `assistant`. Both need the result of the same `useWritingTools` call, or
 * bar and preview would disagree.
 */
import { StyleSheet, View } from 'react-native';
import {
  SecurityHelperBottomSheet,
  WritingAssistantBar,
  WritingAssistantPreview,
  WritingAssistantRefineBottomSheet,
} from '@/mail/ai';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { GrammarSuggestion } from './GrammarSuggestion';
import type { useWritingTools } from './useWritingTools';

/**
 * Derived from the hook, so a field that is renamed or removed there fails to compile here.
 */
type Tools = ReturnType<typeof useWritingTools>;

interface OverEditorProps {
  tools: Tools;
  /**
   * Hides the prompt, and keeps a grammar suggestion from taking the focus away from the text.
   */
  isTyping: boolean;
  isLetterEmpty: boolean;
}

/** The parts of the writing tools that lie over the letter's text. */
export function ToolsOverEditor({ tools, isTyping, isLetterEmpty }: OverEditorProps) {
  const { colors } = useTheme();
  const { assistant, grammar, openAssistant } = tools;
  // `chosen` is split off so that the null check below narrows it before it is passed on.
  const { chosen, ...suggestion } = grammar.suggestion;
  const { generatedMessage, isLoading, isStreaming } = assistant;
  // Loading counts as text, so the preview opens while `generatedMessage` is still ''.
  const hasText = generatedMessage !== '' || isLoading || isStreaming;
  return (
    <>
      {isLetterEmpty && !isTyping && !assistant.isBusy && (
        <Touchable
          onPress={openAssistant}
          style={[styles.prompt, { backgroundColor: colors.bgSearchMobile }]}
        >
          <Icon name="help-me-write" size={20} color={colors.iconSecondary} />
          <Typography color={colors.iconSecondary} style={styles.promptText}>
            {assistant.isReplyMode ? 'Help me answer' : 'Help me write'}
          </Typography>
        </Touchable>
      )}
      {chosen && <GrammarSuggestion {...suggestion} chosen={chosen} takesFocus={!isTyping} />}
      {assistant.isAssistantActive && hasText && (
        <View style={[styles.previewPlace, { backgroundColor: colors.bgSurface }]}>
          <View style={[styles.preview, { borderColor: colors.borderDividerInSettings }]}>
            <WritingAssistantPreview
              text={generatedMessage}
              isStreaming={isStreaming}
              isLoading={isLoading}
              onClose={assistant.hideAssistant}
            />
          </View>
        </View>
      )}
    </>
  );
}

/** The parts of the writing tools that cover the whole screen. */
export function ToolsOverScreen({ tools }: { tools: Tools }) {
  // The bar's `hasGeneratedText` leaves out `isLoading`, unlike `hasText` above: during a first
  // load the preview is open, but the bar has no text yet.
  const { assistant, refineSheet } = tools;
  return (
    <>
      {assistant.isAssistantActive && (
        <>
          <WritingAssistantBar
            visible
            loading={assistant.isLoading}
            hasGeneratedText={assistant.generatedMessage !== '' || assistant.isStreaming}
            isReplyMode={assistant.isReplyMode}
            onGenerate={assistant.sendAssistantRequest}
            onCancel={assistant.hideAssistant}
            onRefine={tools.refine}
            onConfirm={tools.insert}
            onClearGenerated={assistant.forgetText}
          />
          <WritingAssistantRefineBottomSheet
            sheetRef={refineSheet}
            currentText={assistant.generatedMessage}
            onSelect={(_key, instruction) => assistant.sendAssistantRequest(instruction)}
          />
        </>
      )}
      {tools.isSecurityMounted && <SecurityHelperBottomSheet {...tools.security} />}
    </>
  );
}

/**
 * `previewPlace` fills its parent, and `preview` takes 75% of the height inside its padding.
 */
const styles = StyleSheet.create({
  prompt: {
    position: 'absolute',
    top: 16,
    left: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: 99,
  },
  promptText: { fontSize: 15, lineHeight: 20 },
  previewPlace: {
    ...StyleSheet.absoluteFill,
    padding: 16,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
  },
  preview: { height: '75%', borderWidth: 1, borderRadius: 24, overflow: 'hidden' },
});
