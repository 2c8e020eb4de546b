/**
 * Builds small pictures as SVG text when the module loads and finds them by file name. Drawings
 * use a space 32 units high, and `svg` shows it at twice the size: a logo 140 wide becomes 280 by
 * 64. The names end in `.png`, but the content is SVG.
 */
const svg = (width: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width * 2}" height="64" viewBox="0 0 ${width} 32">${content}</svg>`;

/**
 * `ink` colours the square and the lettering, while the envelope keeps its own colours on light
 * and dark backgrounds.
 */
const drawLogo = (ink: string) =>
  svg(
    140,
    `<rect width="32" height="32" rx="9" fill="${ink}"/><path d="M8 11l8 6.5L24 11v10H8z" fill="#767BED"/><path d="M8 11h16l-8 6.5z" fill="#B9BCFF"/><text x="42" y="22" font-family="Inter,Arial,sans-serif" font-size="17" font-weight="600" fill="${ink}">Vorlix Mail</text>`,
  );

const drawSign = (letter: string, ink: string) =>
  svg(
    32,
    `<circle cx="16" cy="16" r="15" fill="none" stroke="${ink}" stroke-width="2"/><text x="16" y="22" text-anchor="middle" font-family="Arial,sans-serif" font-size="17" font-weight="700" fill="${ink}">${letter}</text>`,
  );

/** Icons by file name. They replace the pictures of the content host. */
const ICONS = new Map([
  ['logo.png', drawLogo('#000000')],
  ['logo-dark.png', drawLogo('#FFFFFF')],
  ['apple-icon.png', drawSign('A', '#000000')],
  ['apple-icon-dark.png', drawSign('A', '#FFFFFF')],
  ['google-play-icon.png', drawSign('▸', '#0A8F5B')],
  ['windows-icon.png', drawSign('⊞', '#0A66C2')],
  ['macos-icon.png', drawSign('⌘', '#7A7A85')],
  ...['discord', 'reddit', 'linkedin', 'telegram', 'x'].map(
    (name) =>
      [
        `${name}.png`,
        drawSign(name === 'linkedin' ? 'in' : name.charAt(0).toUpperCase(), '#7A7A85'),
      ] as const,
  ),
]);

/**
 * The name must match exactly, with its ending: `x.png` is found, `x` gives undefined.
 */
export const findIcon = (name: string): string | undefined => ICONS.get(name);
