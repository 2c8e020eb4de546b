import { readFileSync, writeFileSync } from 'node:fs';

const { STORED } = process.env;

const stored = readFileSync(STORED, 'utf8');

/** The data that the phone stored before the system ended the application. */
export const stores = new Map();
for (const [name, values] of stored ? JSON.parse(stored) : []) stores.set(name, new Map(values));

/** Whether the application has been used before this start. */
export const isKnown = stored !== '';

export const remember = () =>
  writeFileSync(STORED, JSON.stringify([...stores].map(([name, values]) => [name, [...values]])));
