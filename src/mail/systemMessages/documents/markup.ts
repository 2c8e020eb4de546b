import { lightColors } from '@/ui/theme/colorTokens';

/**
 * A colour of the application's theme, by the variable that the reader's page defines. Elsewhere it is the colour of
 * the light theme.
 */
export function themed(token: keyof typeof lightColors): string {
  const property = token.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);
  return `var(--${property}, ${lightColors[token]})`;
}

/** The preview line that mail programs show beside the subject. It is invisible in the message itself. */
export function preheader(text: string, background = themed('bgSurface')): string {
  return `<div style="display:none;max-height:0;max-width:0;overflow:hidden;opacity:0;font-size:1px;line-height:1px;color:${background}">${text}</div>`;
}

/** A table for layout, which mail programs need. Screen readers ignore it. */
export function layoutTable(rows: string, style = ''): string {
  return `<table role="presentation" cellpadding="0" cellspacing="0" border="0" width="100%" style="border-collapse:separate;${style}">${rows}</table>`;
}

export const row = (content: string, style = '', attributes = '') =>
  `<tr><td ${attributes} style="${style}">${content}</td></tr>`;

export const link = (url: string, content: string, style = '') =>
  `<a href="${url}" target="_blank" style="text-decoration:none;${style}">${content}</a>`;

export const image = (url: string, alt: string, style: string, size = '') =>
  `<img src="${url}" alt="${alt}" ${size} style="display:block;border:0;${style}">`;
