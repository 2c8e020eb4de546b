/*
 * Draws the outline of a building in the given colour, 22 by 22 by default. The path is laid out
 * on 24 units, so at size 48 the stroke of 1.5 becomes 3 wide.
 */
import { Path } from '@/platform/svg';
import { Drawing } from '@/ui/icons';

const BUILDING =
  'M3 20.5h18M5 20.5V5.5a2 2 0 0 1 2-2h5a2 2 0 0 1 2 2v15M14 9.5h3a2 2 0 0 1 2 2v9M8 7.5h3M8 11.5h3M8 15.5h3M16 13.5h1M16 16.5h1';

interface OrganizationIconProps {
  color: string;
  size?: number;
  /** Ignored: callers pass the same props to animated icons. */
  effect?: unknown;
  effectTrigger?: unknown;
}

export function OrganizationIcon({ color, size = 22 }: OrganizationIconProps) {
  return (
    <Drawing width={size} height={size} viewBox="0 0 24 24" fill="none">
      <Path d={BUILDING} stroke={color} strokeWidth={1.5} />
    </Drawing>
  );
}
