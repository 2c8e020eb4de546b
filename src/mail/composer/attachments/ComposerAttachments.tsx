import { useIsFocused } from '@react-navigation/native';
import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ATTACHMENTS_PILL_HEIGHT, AttachmentsPanel, AttachmentsPill, usePillPlace } from '@/attachments';
import type { ComposerAttachment } from '@/mail/outbox/types';
import { KeyboardFooter } from '@/ui/controls';
import { EdgeBlur } from '@/ui/edgeFade';
import { useTheme } from '@/ui/theme';
import { keepToastsAbove } from '@/ui/toasts';
import { toAttachmentRow } from './attachmentRows';

interface ComposerAttachmentsProps {
  attachments: readonly ComposerAttachment[];
  onRemove: (id: string) => void;
  /** Space below the button while the keyboard is closed. */
  bottomInset: number;
  /** Space between the button and an open keyboard. */
  keyboardGap: number;
  /** Called before the list unfolds: the caller closes the keyboard to make room for it. */
  onOpen: () => void;
}

/** How far above the button the text begins to fade out. */
export const FADE_ABOVE = 28;

/** The letter's attachments, floating over the end of its text. */
export const ComposerAttachments = memo(function ComposerAttachments({
  attachments,
  onRemove,
  bottomInset,
  keyboardGap,
  onOpen,
}: ComposerAttachmentsProps) {
  const { colors } = useTheme();
  const [isOpen, setOpen] = useState(false);
  /** The panel is closing. It stays on screen until its animation has ended, even if no file is left. */
  const [isClosing, setClosing] = useState(false);
  const [pill, measurePill] = usePillPlace();
  const fileNames = useMemo(() => attachments.map(({ filename }) => filename), [attachments]);
  const items = useMemo(() => attachments.map(toAttachmentRow), [attachments]);
  const isEmpty = attachments.length === 0;
  const isInSight = useIsFocused();
  useEffect(
    () => (isInSight && !isEmpty ? keepToastsAbove(bottomInset + ATTACHMENTS_PILL_HEIGHT) : undefined),
    [isInSight, isEmpty, bottomInset],
  );

  const close = () => {
    setClosing(true);
    setOpen(false);
  };
  if (isEmpty && isOpen) close();
  if (isEmpty && !isOpen && !isClosing) return null;

  return (
    <KeyboardFooter
      offset={{ opened: bottomInset - keyboardGap }}
      style={[styles.bar, { paddingBottom: bottomInset }]}
    >
      <View style={[styles.fade, { height: ATTACHMENTS_PILL_HEIGHT + bottomInset + FADE_ABOVE }]}>
        <EdgeBlur edge="bottom" fallbackColor={colors.bgSurface} intensity={0.72} startOffset={0.2} />
      </View>
      {isEmpty ? (
        <View style={styles.lastPill} />
      ) : (
        <AttachmentsPill
          fileNames={fileNames}
          isOpen={isOpen}
          onPress={() => {
            if (isOpen) return close();
            onOpen();
            setOpen(true);
          }}
          onLayout={measurePill}
        />
      )}
      <AttachmentsPanel
        open={isOpen}
        items={items}
        action={{ kind: 'remove', onPress: onRemove }}
        onClose={close}
        onClosed={() => setClosing(false)}
        bottom={bottomInset}
        pill={pill}
      />
    </KeyboardFooter>
  );
});

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    zIndex: 10,
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
  fade: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'none' },
  lastPill: { height: ATTACHMENTS_PILL_HEIGHT },
});
