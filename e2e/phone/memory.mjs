import { readFileSync, writeFileSync } from 'node:fs';

const { STORED } = process.env;

const stored = readFileSync(STORED, 'utf8');

/** What the phone stored before the system ended the application. */
export const stores = new Map();
for (const [name, values] of stored ? JSON.parse(stored) : []) stores.set(name, new Map(values));

/** Whether this is another start of an application that somebody uses. */
export const isKnown = stored !== '';

export const remember = () =>
  writeFileSync(STORED, JSON.stringify([...stores].map(([name, values]) => [name, [...values]])));
