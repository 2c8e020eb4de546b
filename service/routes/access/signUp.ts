/*
 * Creates personal accounts. The check route lets a client test a username early, and the sign-up
 * route repeats that test before it adds the user, fills the inbox and starts a session. Whatever
 * can refuse the data runs before addUser, so a refused request leaves no half-made account.
 */
import type { App } from '../../http/app';
import { filledText, hash, readBody, text } from '../../http/schema';
import { storeSeedMessage } from '../../seed/seedMessage';
import { systemMessage } from '../../seed/systemMessages';
import { type IdentityGate, SITE_KEYS } from '../../world/identity';
import { DEVICE_FIELDS, expectMatchingKeys, KEY_FIELDS } from '../../world/keyMaterial';
import { expectFreeName } from '../../world/names';
import { addUser } from '../../world/newUser';
import { startSession } from '../../world/sessions';
import { PERSONAL_DOMAIN } from '../../world/users';
import type { World } from '../../world/world';

const TAKEN = { sentence: 'Username already exists' };

export function addSignUpRoutes(app: App, world: World, gate: IdentityGate): void {
  app.post('/v1/auth/sign-up/check', async (c) => {
    const { username } = await readBody(c, { username: text });
    expectFreeName(world, username, PERSONAL_DOMAIN, 'sign-up', TAKEN);
    return c.json({ success: true });
  });

  app.post('/v1/auth/sign-up', async (c) => {
    gate.admit(c, { siteKey: SITE_KEYS.registration });
    const body = await readBody(c, {
      name: filledText,
      username: text,
      password: hash,
      ...KEY_FIELDS,
      ...DEVICE_FIELDS,
    });
    // Repeated here because the check route reserves nothing, and the name may have been taken
    // since.
    expectFreeName(world, body.username, PERSONAL_DOMAIN, 'sign-up', TAKEN);
    // The public key has to be child 0 of the xpub.
    expectMatchingKeys(body);
    const address = `${body.username}@${PERSONAL_DOMAIN}`;
    const user = addUser(world, { ...body, address, passwordHash: body.password });
    const inbox = user.folders[0]!.id;
    // Stored in this order with the index added to the time, so welcome is at least one
    // millisecond newer than aliases and stands on top of the inbox.
    ['aliases', 'welcome'].forEach((letter, index) => {
      const place = { folder: inbox, id: user.nextMessageId++, storedAt: Date.now() + index };
      storeSeedMessage(world, user, place, { ...systemMessage(letter), seen: false });
    });
    // Comes last, when the account is complete, so that the new user is signed in without a second
    // request.
    startSession(c, world, user, body.deviceId);
    return c.json({ success: true, results: { id: user.id, address } });
  });
}
