/*
 * Holds the colour and the white sign of each attachment kind as path data. `AttachmentIcon` picks
 * an entry by its kind and scales the same sign onto the small or the large ground, so a sign has
 * to be readable in both sizes.
 */
import type { AttachmentIconType } from './attachmentKind';
import type { DrawingData } from './drawings';
import { box, circle } from './shapes';

interface AttachmentDrawing {
  /** The same in the light and the dark theme, because the colour identifies the kind. */
  color: string;
  /** The white sign on the coloured background, on a grid of 24. */
  sign: DrawingData;
}

/**
 * `circle` and `box` start with an absolute move and end with a closed path, so their results can
 * be joined to other path data without a separator. A `solid` is stroked as well as filled and so
 * grows by half the pen: the dots of `undefined` have a radius of 0.9 here, but 0.9 + 2.4 / 2 =
 * 2.1 on the medium ground.
 */
export const ATTACHMENT_DRAWINGS: Readonly<Record<AttachmentIconType, AttachmentDrawing>> = {
  video: { color: '#8B5CF6', sign: { solid: 'M7.5 5v14l12-7z' } },
  pdf: {
    color: '#E5484D',
    sign: {
      line: 'M2.5 16.5v-9h2.4a2.7 2.7 0 0 1 0 5.4H2.5M10 7.5v9h1.2a4.5 4.5 0 0 0 0-9zM18.5 16.5v-9h3.5M18.5 12.2h3',
    },
  },
  image: {
    color: '#12A594',
    sign: { solid: `M3 18.5l6.2-8 4.3 5 2.5-2.6 5 5.6z${circle(16.5, 6.5, 1.2)}` },
  },
  sound: {
    color: '#E93D82',
    sign: { line: 'M9 17V6l10-2.2V15', solid: circle(6.8, 17.2, 2) + circle(16.8, 15.2, 2) },
  },
  archive: {
    color: '#D08A1D',
    sign: { line: `M12 3h-2.5M12 6.5h2.5M12 10H9.5${box(9.2, 13.5, 5.6, 7, 1.6)}` },
  },
  excel: { color: '#2F9E57', sign: { line: `${box(3.5, 4.5, 17, 15, 2)}M3.5 9.5h17M3.5 14.5h17M10 4.5v15` } },
  ppt: { color: '#E8590C', sign: { line: 'M4 20h16M6.5 15.5v-3M12 15.5v-11M17.5 15.5V9' } },
  word: { color: '#3B6FE0', sign: { line: 'M3 6l4.2 12L12 7l4.8 11L21 6' } },
  code: { color: '#0B8FA0', sign: { line: 'M8.5 6.5L3 12l5.5 5.5M15.5 6.5L21 12l-5.5 5.5' } },
  txt: { color: '#64748B', sign: { line: 'M4.5 6.5h15M4.5 12h15M4.5 17.5h8' } },
  exe: { color: '#475569', sign: { line: 'M4.5 7l5 5-5 5M12.5 17.5h7' } },
  dmg: { color: '#7A869A', sign: { line: circle(12, 12, 8.5) + circle(12, 12, 2) } },
  figma: {
    color: '#B5489B',
    sign: { line: `M5.5 16C6 10 10 6 16 5.5${box(3, 16, 5, 5, 1)}${box(16, 3, 5, 5, 1)}` },
  },
  undefined: {
    color: '#9AA3B2',
    sign: { solid: circle(5, 12, 0.9) + circle(12, 12, 0.9) + circle(19, 12, 0.9) },
  },
};
