/*
 * Wraps GlassControl with the viewers' fixed look and gives it two forms of the same icon: the
 * name of a native symbol and a line drawing as its child. Size and symbol size are the only
 * measures a caller can change.
 */
import { Path } from '@/platform/svg';
import { GlassControl } from '@/ui/glass';
import { Drawing } from '@/ui/icons';
import { FALLBACK_ICONS } from './fallbackIcons';
import type { ViewerAction } from './types';

interface ViewerGlassButtonProps extends Pick<ViewerAction, 'label' | 'symbol' | 'fallbackIcon'> {
  onPress: () => void;
  size?: number;
  symbolSize?: number;
}

/** A round, dark, translucent button above a picture or document. */
export function ViewerGlassButton({
  label,
  symbol,
  fallbackIcon,
  onPress,
  size = 48,
  symbolSize = 20,
}: ViewerGlassButtonProps) {
  // Half the size as radius makes a circle: 24 for 48, 29 for 58. The drawing is 2 larger than the
  // symbol, so 20 gives 22. Its viewBox stays at 24 because the paths are drawn on that grid.
  return (
    <GlassControl
      accessibilityLabel={label}
      cornerRadius={size / 2}
      forceColorScheme="dark"
      nativeSymbolName={symbol}
      nativeSymbolWeight="medium"
      nativeIconColor="#ffffff"
      nativeIconPointSize={symbolSize}
      padding={0}
      onPress={onPress}
      style={{ width: size, height: size }}
    >
      <Drawing
        width={symbolSize + 2}
        height={symbolSize + 2}
        viewBox="0 0 24 24"
        fill="none"
        stroke="#ffffff"
        strokeWidth={2}
      >
        <Path d={FALLBACK_ICONS[fallbackIcon]} />
      </Drawing>
    </GlassControl>
  );
}
