/*
 * Shows three icon buttons and turns their presses into menus or calls to the composer. Each
 * button passes its menu anchor along, so that a menu can open beside it. The attachment and
 * assistant menus are built here, after stopTyping has run; for the signature the anchor goes
 * straight to the caller. Picked files travel from pickAttachments to onAddAttachments, and a
 * failure becomes a toast.
 */
import { memo } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import type { ComposerAttachment } from '@/mail/outbox/types';
import { Touchable } from '@/ui/controls';
import { Icon, type IconName, iconMenuFields } from '@/ui/icons';
import { type MenuAnchor, useContextMenu, useMenuAnchor } from '@/ui/menu';
import { showErrorToast } from '@/ui/toasts';
import { useToolInk } from '../useToolInk';
import { getAttachMenu, pickAttachments } from './attachMenu';
import { ComposerAnimatedAiIcon } from './ComposerAnimatedAiIcon';

export interface HeaderToolsProps {
  onAddAttachments: (attachments: ComposerAttachment[]) => void;
  onOpenSignatureMenu: (anchor?: MenuAnchor) => void;
  onToggleWritingAssistant: () => void;
  onCheckGrammar: () => void;
  /**
   * While this is true, the AI button shows a spinner and ignores presses, so its menu cannot
   * start a second check.
   */
  isGrammarChecking: boolean;
  /** The assistant has the message that the user answers. */
  isReplyMode: boolean;
  /** Called before a menu opens. */
  stopTyping: () => void;
}

/** The buttons for attachments, signature, grammar check and writing assistant. */
export const HeaderTools = memo(function HeaderTools({
  onAddAttachments,
  onOpenSignatureMenu,
  onToggleWritingAssistant,
  onCheckGrammar,
  isGrammarChecking,
  isReplyMode,
  stopTyping,
}: HeaderToolsProps) {
  const ink = useToolInk();
  const menu = useContextMenu();

  // One choice can bring both files and a failure: if one of three files is unreadable, the toast
  // appears and the other two are still attached. After a cancelled pick the list is empty, and
  // onAddAttachments is called all the same.
  const attach = async (choice: string) => {
    const { attachments, failure } = await pickAttachments(choice);
    if (failure) showErrorToast(failure);
    onAddAttachments(attachments);
  };
  const openAttachMenu = (anchor?: MenuAnchor) => {
    stopTyping();
    menu.show({ anchor, items: getAttachMenu(ink), onSelect: (id) => void attach(id) });
  };

  const openAiMenu = (anchor?: MenuAnchor) => {
    stopTyping();
    // Only the title depends on the mode. The id stays the same, so onSelect needs no case for
    // answers.
    const write = {
      id: 'help-me-write',
      title: isReplyMode ? 'Help me answer' : 'Help me write',
      ...iconMenuFields('help-me-write'),
      tintColor: ink,
      secondaryColor: '#5E5CE6',
    };
    const check = {
      id: 'check-grammar',
      title: 'Grammar check',
      ...iconMenuFields('grammar-check'),
      tintColor: ink,
      secondaryColor: ink,
    };
    menu.show({
      anchor,
      items: [write, check],
      // Every id but 'check-grammar' leads to the writing assistant, so a third item would need a
      // branch of its own.
      onSelect: (id) => (id === 'check-grammar' ? onCheckGrammar() : onToggleWritingAssistant()),
    });
  };
  // This button is not a ToolButton, because it must drop its press and change its picture during
  // a grammar check.
  const ai = useMenuAnchor(openAiMenu);

  return (
    <>
      <Touchable
        ref={ai.button}
        accessibilityLabel={isGrammarChecking ? 'Checking grammar' : 'AI tools'}
        hitSlop={8}
        // Without this, Android would fade each layer of the icon separately.
        needsOffscreenAlphaCompositing
        onPress={isGrammarChecking ? undefined : ai.press}
        style={styles.tool}
      >
        {isGrammarChecking ? <ActivityIndicator size="small" color={ink} /> : <ComposerAnimatedAiIcon />}
      </Touchable>
      <ToolButton icon="signature" label="Signature" onPress={onOpenSignatureMenu} />
      <ToolButton icon="attachments" label="Attach" onPress={openAttachMenu} />
    </>
  );
});

interface ToolButtonProps {
  icon: IconName;
  label: string;
  onPress: (anchor?: MenuAnchor) => void;
}

function ToolButton({ icon, label, onPress }: ToolButtonProps) {
  const ink = useToolInk();
  const { button, press } = useMenuAnchor(onPress);
  return (
    <Touchable ref={button} accessibilityLabel={label} hitSlop={8} onPress={press} style={styles.tool}>
      <Icon name={icon} size={26} color={ink} />
    </Touchable>
  );
}

/**
 * The fixed size gives the 26 and 28 point icons and the spinner the same room, so the row does
 * not shift when they change places.
 */
const styles = StyleSheet.create({
  tool: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center' },
});
