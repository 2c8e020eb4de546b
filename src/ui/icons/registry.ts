/*
 * Maps each icon name to a glyph, and where there is one to a system symbol and a colour of its
 * own. Drawn icons read the table directly, while menu entries get their fields from
 * `iconMenuFields`. The name type and the lookup for plain text are both derived from the table's
 * keys, so a new entry needs no second list.
 */
import type { GlyphName } from './drawings';

interface IconEntry {
  /** The matching system symbol, for native controls. */
  iosSymbol?: string;
  /**
   * Only needed where the filled look has a symbol of its own; `getIconSymbol` otherwise falls
   * back to `iosSymbol`.
   */
  iosSymbolFilled?: string;
  /**
   * The one required field, so that an icon can be drawn even if it has no system symbol, as with
   * `back`.
   */
  glyph: GlyphName;
  /** The icon's default colour. */
  tint?: string;
}

const YELLOW = '#FFCC00';

/**
 * `satisfies` checks the entries but keeps their exact keys. An annotation with `Record<string,
 * IconEntry>` would widen `IconName` to any string, and misspelt names would compile. Names may
 * share a glyph, as `trash` and `folder-trash` do, so a glyph can't be traced back to one name.
 */
const registry = {
  unread: { iosSymbol: 'envelope.badge', glyph: 'envelope' },
  attachments: { iosSymbol: 'paperclip', glyph: 'paperclip' },
  starred: { iosSymbol: 'star.fill', glyph: 'star-filled', tint: YELLOW },
  encrypted: { iosSymbol: 'lock.circle.dotted', glyph: 'lock' },
  checkmark: { iosSymbol: 'checkmark', glyph: 'check' },
  apply: { iosSymbol: 'arrow.up', glyph: 'check' },
  back: { glyph: 'chevron-left' },
  close: { iosSymbol: 'xmark', glyph: 'cross' },
  'chevron-right': { iosSymbol: 'chevron.right', glyph: 'chevron-right' },
  ellipsis: { iosSymbol: 'ellipsis', glyph: 'ellipsis' },
  'drag-handle': { iosSymbol: 'line.3.horizontal', glyph: 'lines-drag' },
  trash: { iosSymbol: 'trash', glyph: 'bin' },
  junk: { iosSymbol: 'xmark.bin', glyph: 'bin-cross' },
  'move-to': { iosSymbol: 'folder', glyph: 'folder-move' },
  'mark-unread': { iosSymbol: 'envelope.badge', glyph: 'envelope-unread' },
  star: { iosSymbol: 'star', iosSymbolFilled: 'star.fill', glyph: 'star' },
  'remove-star': {
    iosSymbol: 'star.fill',
    iosSymbolFilled: 'star.fill',
    glyph: 'star-filled',
    tint: YELLOW,
  },
  reply: { iosSymbol: 'arrowshape.turn.up.left', glyph: 'reply' },
  'reply-all': { iosSymbol: 'arrowshape.turn.up.left.2', glyph: 'reply-all' },
  forward: { iosSymbol: 'arrowshape.turn.up.right', glyph: 'forward' },
  'read-aloud': { iosSymbol: 'speaker.wave.2', glyph: 'speaker' },
  'block-sender': { iosSymbol: 'nosign', glyph: 'forbidden' },
  'unblock-sender': { iosSymbol: 'hand.raised', glyph: 'hand' },
  translate: { iosSymbol: 'translate', glyph: 'translate' },
  sort: { iosSymbol: 'arrow.up.arrow.down', glyph: 'sort' },
  rename: { iosSymbol: 'pencil', glyph: 'pencil' },
  'grant-admin': { iosSymbol: 'key', glyph: 'key' },
  'revoke-admin': { iosSymbol: 'lock', glyph: 'lock' },
  'add-folder': { iosSymbol: 'plus.circle', glyph: 'folder-plus' },
  'folder-inbox': { iosSymbol: 'tray', glyph: 'inbox' },
  'folder-sent': { iosSymbol: 'paperplane', glyph: 'paper-plane' },
  'folder-drafts': { iosSymbol: 'text.document', glyph: 'document' },
  'folder-trash': { iosSymbol: 'trash', glyph: 'bin' },
  'folder-junk': { iosSymbol: 'xmark.bin', glyph: 'bin-cross' },
  'folder-custom': { iosSymbol: 'folder', glyph: 'folder' },
  summarize: { iosSymbol: 'wand.and.sparkles.inverse', glyph: 'sparkles' },
  'help-me-write': { iosSymbol: 'wand.and.sparkles.inverse', glyph: 'pencil-sparkle' },
  'grammar-check': { iosSymbol: 'lasso.badge.sparkles', glyph: 'letter-check' },
  'attach-photo': { iosSymbol: 'photo.stack', glyph: 'image' },
  'attach-camera': { iosSymbol: 'camera.viewfinder', glyph: 'camera' },
  'attach-files': { iosSymbol: 'folder', glyph: 'file' },
  signature: { iosSymbol: 'pencil.and.outline', glyph: 'signature' },
  settings: { iosSymbol: 'gear', glyph: 'gear' },
  'add-account': { iosSymbol: 'plus', glyph: 'plus' },
  'add-account-circle': { iosSymbol: 'plus.circle', glyph: 'plus-circle' },
  'another-account': { iosSymbol: 'person.badge.plus', glyph: 'person-plus' },
  aliases: { iosSymbol: 'at', glyph: 'at' },
  security: { iosSymbol: 'shield', glyph: 'shield' },
  logout: { iosSymbol: 'rectangle.portrait.and.arrow.right', glyph: 'exit' },
  deactivate: { iosSymbol: 'eye.slash', glyph: 'eye-off' },
  copy: { iosSymbol: 'doc.on.doc', glyph: 'copy' },
  copied: { iosSymbol: 'checkmark', glyph: 'copy-check' },
  'smart-code': { iosSymbol: 'key', glyph: 'key' },
  'smart-package': { iosSymbol: 'shippingbox', glyph: 'parcel' },
  'smart-link': { iosSymbol: 'arrow.up.forward.square', glyph: 'leave-square' },
  'smart-flight': { iosSymbol: 'airplane.departure', glyph: 'departure' },
  'smart-stay': { iosSymbol: 'bed.double', glyph: 'bed' },
  'smart-event': { iosSymbol: 'calendar', glyph: 'calendar' },
  'smart-order': { iosSymbol: 'bag', glyph: 'bag' },
  'smart-tracker': { iosSymbol: 'eye.slash', glyph: 'eye-off' },
} satisfies Record<string, IconEntry>;

export type IconName = keyof typeof registry;

/**
 * The same object with a wider entry type. Here even `back` has the optional fields in its type,
 * so code that takes any name can read them and has to deal with undefined.
 */
export const ICON_REGISTRY: Readonly<Record<IconName, IconEntry>> = registry;

/** The icon part of a context-menu entry; the keys are those of the entry's JSON. */
export interface MenuIconFields {
  /**
   * Left out for an icon without a system symbol.
   */
  sfSymbol?: string;
  /**
   * The icon's name in the table, not its glyph: `starred` stays "starred" although its glyph is
   * "star-filled".
   */
  androidIconKey: IconName;
  tintColor?: string;
}

/**
 * With `filled`, `star` gives "star.fill", while `folder-inbox` has no filled symbol and gives
 * "tray" either way. Callers must expect undefined, which `back` gives in both cases.
 */
export function getIconSymbol(name: IconName, filled = false): string | undefined {
  const { iosSymbol, iosSymbolFilled } = ICON_REGISTRY[name];
  return filled ? (iosSymbolFilled ?? iosSymbol) : iosSymbol;
}

/**
 * Uses the plain symbol only. `starred` still shows a full star in a menu, because its plain
 * symbol is already "star.fill".
 */
export function iconMenuFields(name: IconName): MenuIconFields {
  const { iosSymbol, tint } = ICON_REGISTRY[name];
  // Spreading undefined adds nothing, so a missing symbol or colour leaves out the key itself and
  // not just its value. For `trash` the result has `sfSymbol` and `androidIconKey`, both "trash",
  // and no `tintColor`.
  return {
    ...(iosSymbol && { sfSymbol: iosSymbol }),
    androidIconKey: name,
    ...(tint && { tintColor: tint }),
  };
}

/**
 * A map holds only the names put into it, whereas looking up "toString" in `registry` would find
 * an inherited member. The cast is needed because `Object.keys` is typed to return plain strings.
 */
const ICON_NAMES: ReadonlyMap<string, IconName> = new Map(
  (Object.keys(registry) as IconName[]).map((name) => [name, name]),
);

/** For names that come as plain text, as in a menu entry. Returns undefined if there is no such icon. */
export function findIconName(name: string | undefined): IconName | undefined {
  return ICON_NAMES.get(name ?? '');
}
