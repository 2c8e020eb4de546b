/*
 * Shows three buttons that each open a context menu anchored at the button itself. The press
 * handler receives the anchor, looks up the items under the name of the button and passes both to
 * the shared menu hook. The chosen id or the cancelling goes to the console, and no state is kept
 * here.
 */
import { View } from 'react-native';
import { folderMenuFields } from '@/mail/folders/folderIcons';
import { iconMenuFields } from '@/ui/icons';
import { type ContextMenuItem, useContextMenu } from '@/ui/menu';
import { GalleryButton } from './GalleryButton';

const folders = [
  'Inbox',
  'Sent',
  'Archive',
  'Project Sunflower: contracts',
  'Project Sunflower: invoices',
  'Trash',
];

/**
 * The keys double as button names. Folder ids get a prefix, as in move:Trash, so the folder Trash
 * cannot be confused with the item whose id is trash.
 */
const menus: Record<string, ContextMenuItem[]> = {
  Message: [
    { id: 'reply', title: 'Reply', ...iconMenuFields('reply') },
    { id: 'forward', title: 'Forward', separatorAfter: true, ...iconMenuFields('forward') },
    { id: 'star', title: 'Remove star', ...iconMenuFields('remove-star') },
    {
      id: 'move',
      title: 'Move to',
      ...iconMenuFields('move-to'),
      children: folders.map((name) => ({ id: `move:${name}`, title: name, ...folderMenuFields(name) })),
      separatorAfter: true,
    },
    { id: 'trash', title: 'Move to trash', destructive: true, ...iconMenuFields('trash') },
  ],
  Sort: [
    { id: 'newest', title: 'Newest first', selected: true },
    { id: 'oldest', title: 'Oldest first' },
  ],
  Assistant: [
    { id: 'write', title: 'Help me write', ...iconMenuFields('help-me-write'), secondaryColor: '#5E5CE6' },
    { id: 'grammar', title: 'Grammar check', ...iconMenuFields('grammar-check') },
  ],
};

export function MenusSection() {
  const { show } = useContextMenu();
  // The name has to be a key of menus: the exclamation mark silences the compiler, and an unknown
  // name would pass undefined as the items.
  const open = (name: string) => (
    <GalleryButton
      key={name}
      name={name}
      onPress={(anchor) =>
        show({
          anchor,
          items: menus[name]!,
          onSelect: (id) => console.info('chosen', id),
          onCancel: () => console.info('cancelled'),
        })
      }
    />
  );
  return (
    <View style={{ height: 800, justifyContent: 'space-between' }}>
      {open('Message')}
      <View style={{ alignItems: 'flex-end' }}>{open('Assistant')}</View>
      {open('Sort')}
    </View>
  );
}
