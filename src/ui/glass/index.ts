export { DuoStripButton } from './DuoStripButton';
export { getBottomEdgeSideInsets, getDuoStrip, IS_IPHONE_DUO } from './duoLayout';
export { GlassControl } from './GlassControl';
export { GLASS_BUTTON_SIZE, GlassIconButton } from './GlassIconButton';
export { GlassTextButton } from './GlassTextButton';
export * from './glassStyles';
export { DuoSideColumn, ScreenBand } from './ScreenBand';
export { SFSymbol } from './SFSymbol';
export { useDuoLayout } from './useDuoLayout';
