/*
 * Draws the icons for the number pad's biometry and delete keys. Two are glyphs from the shared
 * icon set, the third is a drawn path with a separate fill color.
 */
import { Path } from '@/platform/svg';
import { Drawing, Glyph } from '@/ui/icons';

/**
 * The pad passes a color that suits the theme; black applies only when none is given.
 */
interface PadIconProps {
  color?: string;
}

export const KeyboardFaceIDIcon = ({ color = '#000000' }: PadIconProps) => (
  <Glyph name="face-scan" size={26} color={color} />
);

export const KeyboardTouchIDIcon = ({ color = '#000000' }: PadIconProps) => (
  <Glyph name="fingerprint" size={32} color={color} />
);

/** The delete key's icon: a tag that points at the last digit. */
export const ClearIcon = ({
  color = '#000000',
  tagColor = '#F2F2F7',
}: PadIconProps & { tagColor?: string }) => (
  <Drawing width={32} height={24} viewBox="0 0 32 24" stroke={color} strokeWidth={1.75} fill="none">
    <Path
      d="M11 3h16a3 3 0 0 1 3 3v12a3 3 0 0 1-3 3H11a3 3 0 0 1-2.2-1l-6-6.700a2 2 0 0 1 0-2.600l6-6.700A3 3 0 0 1 11 3z"
      fill={tagColor}
    />
    <Path d="M16 8.500l7 7M23 8.500l-7 7" />
  </Drawing>
);
