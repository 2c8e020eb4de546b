/** How colours that were chosen for white paper change on a dark background. */

export interface Color {
  red: number;
  green: number;
  blue: number;
  alpha: number;
}

export interface MailTheme {
  text: Color;
  link: Color;
  surface: Color;
  border: Color;
}

const MIN_CONTRAST = 4.5;
const NEUTRAL_SATURATION = 0.04;
/** Text below both limits is nearly black, like ink. Its slight colour isn't worth keeping. */
const INK = { saturation: 0.12, luminance: 0.18 };
const BLACK: Color = { red: 0, green: 0, blue: 0, alpha: 1 };
const WHITE: Color = { red: 255, green: 255, blue: 255, alpha: 1 };

const clamp = (channel: string) => Math.min(255, Math.max(0, Number(channel)));

/** Undefined for transparent colours, names and notations that it doesn't know. */
export function parseColor(text: string): Color | undefined {
  const value = text.trim();
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(value)?.[1];
  if (hex) {
    const digits = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex;
    const [red = 0, green = 0, blue = 0] = [0, 2, 4].map((place) =>
      Number.parseInt(digits.slice(place, place + 2), 16),
    );
    return { red, green, blue, alpha: 1 };
  }
  const parts = /^rgba?\(\s*([\d.-]+)[\s,]+([\d.-]+)[\s,]+([\d.-]+)(?:[\s,/]+([\d.]+))?\s*\)$/i.exec(value);
  if (!parts) return undefined;
  const [, red = '', green = '', blue = '', alpha = '1'] = parts;
  if (Number(alpha) <= 0.01) return undefined;
  return { red: clamp(red), green: clamp(green), blue: clamp(blue), alpha: Number(alpha) };
}

export const writeColor = ({ red, green, blue }: Color) =>
  `rgb(${Math.round(red)}, ${Math.round(green)}, ${Math.round(blue)})`;

function toLinear(channel: number): number {
  const part = channel / 255;
  return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
}

const getLuminance = ({ red, green, blue }: Color) =>
  0.2126 * toLinear(red) + 0.7152 * toLinear(green) + 0.0722 * toLinear(blue);

export function getContrast(one: Color, other: Color): number {
  const [dark = 0, light = 0] = [getLuminance(one), getLuminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

const getSaturation = ({ red, green, blue }: Color) =>
  (Math.max(red, green, blue) - Math.min(red, green, blue)) / 255;

/** The colour that a translucent one has on the colour behind it. */
export const flatten = (color: Color, behind: Color) => mix(behind, color, color.alpha);

function mix(color: Color, target: Color, amount: number): Color {
  const move = (channel: 'red' | 'green' | 'blue') =>
    color[channel] + amount * (target[channel] - color[channel]);
  return { red: move('red'), green: move('green'), blue: move('blue'), alpha: 1 };
}

const isReadable = (text: Color, background: Color) => getContrast(text, background) >= MIN_CONTRAST;

const isNeutral = (color: Color) =>
  getSaturation(color) <= NEUTRAL_SATURATION ||
  (getSaturation(color) <= INK.saturation && getLuminance(color) <= INK.luminance);

/** The readable colour that is nearest to the sender's. It keeps the hue. */
export function adaptText(text: Color, background: Color, isLink: boolean, theme: MailTheme): Color {
  if (isReadable(text, background)) return text;
  const own = isLink ? theme.link : theme.text;
  if (isNeutral(text) && isReadable(own, background)) return own;
  const move = (target: Color) =>
    [0.2, 0.4, 0.6, 0.8, 1]
      .map((amount) => mix(text, target, amount))
      .find((mixed) => isReadable(mixed, background));
  const target = getLuminance(background) > 0.4 ? BLACK : WHITE;
  // On orange or green even white is hard to read. Dark text stays dark there.
  const isDark = getLuminance(text) < getLuminance(background);
  return move(target) ?? (isDark ? move(BLACK) : undefined) ?? target;
}

/** Undefined where the page's surface should show through. */
export function adaptBackground(background: Color, { surface }: MailTheme): Color | undefined {
  const luminance = getLuminance(background);
  const saturation = getSaturation(background);
  if (luminance < 0.36) return background;
  if (luminance >= 0.92 && saturation <= 0.03) return undefined;
  return mix(background, surface, saturation > 0.08 ? 0.72 : 0.86);
}

/** Whether a colour is light and nearly grey. Such colours surround white paper and mark nothing. */
export const isPale = (color: Color) => getLuminance(color) >= 0.6 && getSaturation(color) <= 0.08;

export function adaptBorder(color: Color, { border }: MailTheme): Color {
  const luminance = getLuminance(color);
  if (luminance >= 0.62) return mix(color, border, 0.38);
  return luminance <= 0.16 ? border : mix(color, WHITE, 0.45);
}
