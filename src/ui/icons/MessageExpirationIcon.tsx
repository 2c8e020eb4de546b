/*
 * Draws an hourglass in the colour of a message's urgency, or nothing if there is no valid expiry
 * date. The urgency is read again every minute and on return to the foreground, so the colour
 * changes while a page stays open.
 */
import { Path } from '@/platform/svg';
import { useAsOfNow } from '../hooks/useAsOfNow';
import { Drawing } from './Drawing';
import { PEN_WIDTH } from './Glyph';
import { type ExpirationUrgency, getMessageExpirationUrgency } from './messageExpiration';

/**
 * An expired message has the `minute` colour too, because a negative time left also counts as less
 * than an hour.
 */
const MESSAGE_EXPIRATION_CONFIG: Readonly<Record<ExpirationUrgency, string>> = {
  minute: '#FF3C21',
  hour: '#F5A300',
  day: '#2FB344',
};

const GLASS =
  'M6.5 3h11M6.5 21h11M8 3v3.4a4 4 0 0 0 1.5 3.1L12 12l2.5-2.5A4 4 0 0 0 16 6.4V3M8 21v-3.4a4 4 0 0 1 1.5-3.1L12 12l2.5 2.5a4 4 0 0 1 1.5 3.1V21';
const SAND = 'M10 19.5a2 2 0 0 1 4 0z';

interface MessageExpirationIconProps {
  expiredAt?: string | number | Date | null;
  size?: number;
}

/** An hourglass whose colour tells how soon the message can no longer be opened. */
export function MessageExpirationIcon({ expiredAt, size = 14 }: MessageExpirationIconProps) {
  // Reads the level and not the milliseconds left: the store hook compares results, and a number
  // that differs at each reading would cause needless draws.
  const urgency = useAsOfNow(() => getMessageExpirationUrgency(expiredAt));
  if (!urgency) return null;

  const ink = MESSAGE_EXPIRATION_CONFIG[urgency];
  return (
    <Drawing
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={ink}
      strokeWidth={PEN_WIDTH * 1.2}
    >
      <Path d={GLASS} />
      <Path d={SAND} fill={ink} />
    </Drawing>
  );
}
