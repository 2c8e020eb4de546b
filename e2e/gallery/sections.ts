import type { ComponentType } from 'react';
import { TypographySection } from './TypographySection';

/** One file for each section; the address chooses it by name. */
export const sections = new Map<string, ComponentType>([['typography', TypographySection]]);
