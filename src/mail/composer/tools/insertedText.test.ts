/*
 * Checks that the assistant's paragraphs replace the empty lines of an unwritten letter, follow
 * text that was begun, and stay above the signature.
 */
import { expect, test } from 'vitest';
import { SIGNATURE_END, SIGNATURE_START } from '@/mail/outbox/html/signatureBlock';
import { insertWrittenText } from './insertedText';

const EMPTY = '<p><br></p>';
const SIGNATURE = `${SIGNATURE_START}<p>Alice</p>${SIGNATURE_END}`;
const TEXT = '<p>One</p> <p>Two</p>';
/**
 * `TEXT` after insertion: the space between its paragraphs has become an empty line.
 */
const PARTED = `<p>One</p>${EMPTY}<p>Two</p>${EMPTY}`;

test.each([
  ['an empty letter', EMPTY + EMPTY, PARTED],
  ['a signed one', EMPTY + EMPTY + SIGNATURE, PARTED + SIGNATURE],
  ['one that was begun', `<p>Dear Bob,</p>${SIGNATURE}`, `<p>Dear Bob,</p>${PARTED}${SIGNATURE}`],
])('a text of the assistant is inserted into %s', (_case, html, expected) => {
  expect(insertWrittenText(html, TEXT)).toBe(expected);
});
