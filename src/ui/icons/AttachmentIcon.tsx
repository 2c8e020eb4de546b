/*
 * Draws an attachment's icon as a white sign on a coloured ground. When the module loads, one
 * component is built for every kind in both sizes and kept in a table. At render time the file
 * name gives the kind, the kind picks the table entry and the variant picks the component. The
 * same kind and size therefore give the same component type, and React keeps the mounted drawing.
 */
import type { ComponentType } from 'react';
import type { SvgProps } from 'react-native-svg';
import { G, Path } from '@/platform/svg';
import { ATTACHMENT_DRAWINGS } from './attachmentDrawings';
import { ATTACHMENT_EXTENSIONS, type AttachmentIconType, getAttachmentIconType } from './attachmentKind';
import { Drawing } from './Drawing';
import { box } from './shapes';

type AttachmentIconVariant = 'compact' | 'medium';

type Picture = ComponentType<SvgProps>;

/**
 * The position of the sign on its coloured background. The smaller size has a thicker line, to be readable in a mail
 * row.
 */
const GROUNDS = {
  compact: {
    size: 16,
    shape: box(0, 0, 16, 16, 4),
    fold: '',
    sign: 'translate(3 3) scale(0.4167)',
    pen: 2.9,
  },
  medium: {
    size: 32,
    shape:
      'M8.5 1.5h10.7a3 3 0 0 1 2.12.88l5.8 5.8A3 3 0 0 1 28 10.3v16.2a4 4 0 0 1-4 4H8.5a4 4 0 0 1-4-4v-21a4 4 0 0 1 4-4z',
    fold: 'M20 1.6a3 3 0 0 1 1.32.78l5.8 5.8a3 3 0 0 1 .78 1.32H23a3 3 0 0 1-3-3z',
    sign: 'translate(9.25 13) scale(0.5833)',
    pen: 2.4,
  },
} as const;

/**
 * Looks up ground and sign once and returns a component that closes over them. Calling this during
 * a render would make a new component type each time, and React would unmount the old drawing and
 * mount another.
 */
function createDrawing(kind: AttachmentIconType, variant: AttachmentIconVariant): Picture {
  // The group's scale shrinks the pen as well: 2.9 × 0.4167 is about 1.2 units on the grid of 16,
  // and 2.4 × 0.5833 is about 1.4 units on the grid of 32.
  const { size, shape, fold, sign: place, pen } = GROUNDS[variant];
  const { color, sign } = ATTACHMENT_DRAWINGS[kind];
  // biome-ignore lint/correctness/noComponentHookFactories: made once, while the table below is built
  return function AttachmentDrawing(props: SvgProps) {
    // A caller's width and height replace the defaults, but `viewBox` comes last and stays. A
    // compact icon asked for at 24 is thus enlarged by 1.5 and not cropped.
    return (
      <Drawing width={size} height={size} {...props} viewBox={`0 0 ${size} ${size}`}>
        <Path d={shape} fill={color} />
        {fold !== '' && <Path d={fold} fill="#FFFFFF" fillOpacity={0.4} />}
        <G transform={place} fill="none" stroke="#FFFFFF" strokeWidth={pen}>
          {sign.line !== undefined && <Path d={sign.line} />}
          {sign.solid !== undefined && <Path d={sign.solid} fill="#FFFFFF" />}
        </G>
      </Drawing>
    );
  };
}

interface AttachmentIconConfig {
  extensions: readonly string[];
  compact: Picture;
  medium: Picture;
}

const configOf = (kind: AttachmentIconType): AttachmentIconConfig => ({
  extensions: ATTACHMENT_EXTENSIONS[kind],
  compact: createDrawing(kind, 'compact'),
  medium: createDrawing(kind, 'medium'),
});

/**
 * The record type demands an entry for each kind, so a kind added to `ATTACHMENT_EXTENSIONS` does
 * not compile until it is listed here.
 */
export const ATTACHMENT_ICON_CONFIG: Readonly<Record<AttachmentIconType, AttachmentIconConfig>> = {
  video: configOf('video'),
  pdf: configOf('pdf'),
  image: configOf('image'),
  sound: configOf('sound'),
  archive: configOf('archive'),
  excel: configOf('excel'),
  ppt: configOf('ppt'),
  word: configOf('word'),
  code: configOf('code'),
  txt: configOf('txt'),
  exe: configOf('exe'),
  dmg: configOf('dmg'),
  figma: configOf('figma'),
  undefined: configOf('undefined'),
};

/**
 * Also takes a bare extension such as "pdf". An unknown name gives the entry whose key is the text
 * `undefined`, so the lookup still finds a picture.
 */
export function getAttachmentIconConfig(fileName: string): AttachmentIconConfig {
  return ATTACHMENT_ICON_CONFIG[getAttachmentIconType(fileName)];
}

export function getAttachmentIconComponent(fileName: string, variant: AttachmentIconVariant): Picture {
  return getAttachmentIconConfig(fileName)[variant];
}

interface AttachmentIconProps extends SvgProps {
  fileName?: string;
  /** Used when the file has no name. */
  fileExtension?: string;
  variant?: AttachmentIconVariant;
}

export function AttachmentIcon({
  fileName,
  fileExtension,
  variant = 'medium',
  ...drawing
}: AttachmentIconProps) {
  // With `||` an empty file name falls back to the extension just as a missing one does; `??`
  // would stop at the empty text.
  const Picture = getAttachmentIconComponent(fileName || fileExtension || '', variant);
  return <Picture {...drawing} />;
}
