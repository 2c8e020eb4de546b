import { type ComponentProps, memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { Touchable } from '@/ui/controls';
import { Glyph, Icon, type IconName, iconMenuFields } from '@/ui/icons';
import { type MenuAnchor, useContextMenu, useMenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import type { ComposerAttachment } from '../types';
import { getAttachMenu, pickAttachments } from './attachMenu';
import { ComposerAnimatedAiIcon } from './ComposerAnimatedAiIcon';

interface ComposerHeaderProps {
  subject: string;
  paddingTop: number;
  /** Of the edge towards the letter. */
  dividerStyle: ComponentProps<typeof Animated.View>['style'];
  /** Somebody would get the letter. */
  isFormValid: boolean;
  isSending: boolean;
  onCancel: () => void;
  onSend: () => void;
  /** A press on the title. */
  onPress: () => void;
  onAddAttachments: (attachments: ComposerAttachment[]) => void;
  onOpenSignatureMenu: (anchor?: MenuAnchor) => void;
  onToggleWritingAssistant: () => void;
  onCheckGrammar: () => void;
  isGrammarChecking: boolean;
  /** The assistant knows the message that is answered. */
  isReplyMode: boolean;
  /** Before a menu opens. */
  stopTyping: () => void;
}

export const ComposerHeader = memo(function ComposerHeader({
  subject,
  paddingTop,
  dividerStyle,
  isFormValid,
  isSending,
  onCancel,
  onSend,
  onPress,
  onAddAttachments,
  onOpenSignatureMenu,
  onToggleWritingAssistant,
  onCheckGrammar,
  isGrammarChecking,
  isReplyMode,
  stopTyping,
}: ComposerHeaderProps) {
  const { colors, isDark } = useTheme();
  const menu = useContextMenu();

  const attach = async (choice: string) => {
    const { attachments, failure } = await pickAttachments(choice);
    if (failure) showErrorToast(failure);
    onAddAttachments(attachments);
  };
  const openAttachMenu = (anchor?: MenuAnchor) => {
    stopTyping();
    menu.show({ anchor, items: getAttachMenu(colors.iconPrimary), onSelect: (id) => void attach(id) });
  };

  const openAiMenu = (anchor?: MenuAnchor) => {
    stopTyping();
    const tintColor = isDark ? colors.staticWhite : colors.iconPrimary;
    const write = {
      ...{ id: 'help-me-write', title: isReplyMode ? 'Help me answer' : 'Help me write' },
      ...{ ...iconMenuFields('help-me-write'), tintColor, secondaryColor: '#5E5CE6' },
    };
    const check = {
      ...{ id: 'check-grammar', title: 'Grammar check' },
      ...{ ...iconMenuFields('grammar-check'), tintColor, secondaryColor: tintColor },
    };
    menu.show({
      anchor,
      items: [write, check],
      onSelect: (id) => (id === 'check-grammar' ? onCheckGrammar() : onToggleWritingAssistant()),
    });
  };
  const ai = useMenuAnchor(openAiMenu);

  const canSend = isFormValid && !isSending;
  const ink = isFormValid ? colors.buttonSendText : colors.buttonSend;
  return (
    <Animated.View
      style={[styles.panel, { paddingTop: 16 + paddingTop, backgroundColor: colors.bgSurface }, dividerStyle]}
    >
      <View style={styles.row}>
        <Touchable accessibilityLabel="Close" hitSlop={8} onPress={onCancel}>
          <Glyph name="cross" size={26} color={isDark ? colors.staticWhite : colors.iconSecondary} />
        </Touchable>
        <View style={styles.tools}>
          <Touchable
            ref={ai.button}
            accessibilityLabel={isGrammarChecking ? 'Checking grammar' : 'AI tools'}
            hitSlop={8}
            onPress={isGrammarChecking ? undefined : ai.press}
            style={styles.tool}
          >
            {isGrammarChecking ? (
              <ActivityIndicator size="small" color={colors.iconPrimary} />
            ) : (
              <ComposerAnimatedAiIcon />
            )}
          </Touchable>
          <ToolButton icon="signature" label="Signature" onPress={onOpenSignatureMenu} />
          <ToolButton icon="attachments" label="Attach" onPress={openAttachMenu} />
        </View>
      </View>
      <View style={[styles.row, styles.bottomRow]}>
        <Typography
          accessibilityRole="header"
          font="secondary"
          weight="700"
          numberOfLines={1}
          onPress={onPress}
          style={styles.title}
        >
          {subject.trim() === '' ? 'New message' : subject}
        </Typography>
        <Touchable
          accessibilityLabel="Send"
          aria-busy={isSending}
          disabled={!canSend}
          hitSlop={6}
          onPress={() => onSend()}
          style={[
            styles.send,
            {
              borderColor: colors.buttonSend,
              backgroundColor: isFormValid ? colors.buttonSend : 'transparent',
            },
          ]}
        >
          {isSending ? (
            <ActivityIndicator size="small" color={ink} style={styles.spinner} />
          ) : (
            <Glyph name="arrow-up" size={24} color={ink} />
          )}
        </Touchable>
      </View>
    </Animated.View>
  );
});

interface ToolButtonProps {
  icon: IconName;
  label: string;
  onPress: (anchor?: MenuAnchor) => void;
}

function ToolButton({ icon, label, onPress }: ToolButtonProps) {
  const { colors } = useTheme();
  const { button, press } = useMenuAnchor(onPress);
  return (
    <Touchable ref={button} accessibilityLabel={label} hitSlop={8} onPress={press} style={styles.tool}>
      <Icon name={icon} size={26} color={colors.iconPrimary} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  panel: {
    padding: 16,
    gap: 12,
    borderWidth: 1,
    borderTopWidth: 0,
    borderBottomLeftRadius: 16,
    borderBottomRightRadius: 16,
  },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  bottomRow: { alignItems: 'flex-end' },
  tools: { flexDirection: 'row', gap: 16 },
  tool: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
  title: { flexShrink: 1, maxWidth: '90%', fontSize: 34, lineHeight: 41, letterSpacing: -0.4 },
  send: { padding: 6, borderWidth: 1.5, borderRadius: 20 },
  spinner: { width: 24, height: 24 },
});
