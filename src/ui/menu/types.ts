import type { MenuIconFields } from '@/ui/icons';

export interface ContextMenuItem extends Partial<MenuIconFields> {
  /** Unique in the whole menu, submenus included. */
  id: string;
  title: string;
  /** Marks the current choice. */
  selected?: boolean;
  destructive?: boolean;
  separatorAfter?: boolean;
  /** A submenu. */
  children?: readonly ContextMenuItem[];
  /** The second colour of an icon in two. */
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
  /** Runs when the menu has gone. */
  onSelect: (id: string) => void;
  /** Runs at once when the user closes the menu without a choice. */
  onCancel?: () => void;
}
