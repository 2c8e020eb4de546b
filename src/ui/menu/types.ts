import type { MenuIconFields } from '../icons';

export interface ContextMenuItem extends Partial<MenuIconFields> {
  /** Unique in the whole menu, including submenus. */
  id: string;
  title: string;
  /** Marks the entry as the current choice. */
  selected?: boolean;
  destructive?: boolean;
  separatorAfter?: boolean;
  /** A submenu. */
  children?: readonly ContextMenuItem[];
  /** The second colour of a two-coloured icon. */
  secondaryColor?: string;
}

/** The control that opened the menu, in window coordinates. */
export interface MenuAnchor {
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface ContextMenuOptions {
  anchor?: MenuAnchor;
  items: readonly ContextMenuItem[];
  /** Called when the menu has disappeared. */
  onSelect: (id: string) => void;
  /** Called at once when the user closes the menu without choosing an entry. */
  onCancel?: () => void;
}
