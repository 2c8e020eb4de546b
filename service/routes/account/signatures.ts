/*
 * Lets a signed-in user list, add, replace and delete mail signatures, which are kept in an array
 * on the user. Adding and replacing use the same shape and the same address check, and both end in
 * `keepOneDefault`, so that at most one signature is the default.
 */
import type { App } from '../../http/app';
import { notFound, refuse } from '../../http/refusal';
import { bool, expectNoBody, list, readBody, type Shape, text } from '../../http/schema';
import { signedIn } from '../../world/sessions';
import type { Signature, User } from '../../world/types';
import { nextId, type World } from '../../world/world';

const MOST_SIGNATURES = 5;

/**
 * No field is optional, so a PUT replaces the whole content and can't change just a part.
 */
const SIGNATURE = {
  name: text,
  content: text,
  aliases: list(text),
  isDefault: bool,
  appendVorlixSignature: bool,
} satisfies Shape;

/**
 * One id that isn't the user's own refuses the whole request; an empty list passes.
 */
function expectOwnAddresses(user: User, ids: string[]): void {
  if (!ids.every((id) => user.addresses.some((address) => address.id === id))) notFound('Address not found');
}

function keepOneDefault(user: User, newest: Signature): void {
  // Other signatures stay as they are here, so a user may also have no default.
  if (!newest.isDefault) return;
  // This compares objects, not ids, so `newest` must be the very object in the array.
  for (const signature of user.signatures) signature.isDefault = signature === newest;
}

export function addSignatureRoutes(app: App, world: World): void {
  const getSignature = (user: User, id: string) =>
    user.signatures.find((signature) => signature.id === id) ?? notFound('Signature not found');

  app.get('/v1/signatures', (c) => {
    const { user } = signedIn(c, world);
    return c.json({ signatures: user.signatures });
  });

  app.post('/v1/signatures', async (c) => {
    const { user } = signedIn(c, world);
    const body = await readBody(c, SIGNATURE);
    expectOwnAddresses(user, body.aliases);
    if (user.signatures.length >= MOST_SIGNATURES) refuse(403, 'Signature limit reached');
    const now = new Date().toISOString();
    const signature = { id: nextId(world, 'signature'), ...body, created: now, updated: now };
    user.signatures.push(signature);
    keepOneDefault(user, signature);
    return c.json({ success: true, id: signature.id });
  });

  app.put('/v1/signatures/:id', async (c) => {
    const { user } = signedIn(c, world);
    const signature = getSignature(user, c.req.param('id'));
    const body = await readBody(c, SIGNATURE);
    expectOwnAddresses(user, body.aliases);
    // The object is changed in place, which keeps its `id`, its `created` date and its position in
    // the list.
    Object.assign(signature, body, { updated: new Date().toISOString() });
    keepOneDefault(user, signature);
    return c.json({ success: true, id: signature.id });
  });

  app.delete('/v1/signatures/:id', async (c) => {
    const { user } = signedIn(c, world);
    const signature = getSignature(user, c.req.param('id'));
    await expectNoBody(c);
    user.signatures = user.signatures.filter((other) => other !== signature);
    return c.json({ success: true });
  });
}
