/*
 * Lets a signed-in user set, change, verify and remove a second mail address. A new address first
 * waits in `pending` and moves to `address` only when the code mailed to it comes back, so set or
 * change has to come before verify. Both fields can be filled at once, while a verified address is
 * being changed.
 */
import type { App } from '../../http/app';
import { refuse } from '../../http/refusal';
import { expectNoBody, filledText, hash, readBody } from '../../http/schema';
import type { MailedCodes } from '../../world/codes';
import { type SignedIn, signedIn } from '../../world/sessions';
import type { User } from '../../world/types';
import { ownsAddress } from '../../world/users';
import type { World } from '../../world/world';
import { recoveryEmailStatus } from './profile';

const EMAIL = /^[^\s@]+@[^\s@.]+(?:\.[^\s@.]+)+$/;

function expectPassword(user: User, passwordHash: string): void {
  if (user.passwordHash !== passwordHash) refuse(400, 'Incorrect password');
}

function expectUsableEmail(user: User, email: string): void {
  if (!EMAIL.test(email)) refuse(400, 'Invalid email');
  if (ownsAddress(user, email)) refuse(400, 'You cannot use your own email address');
  if (email.toLowerCase().endsWith('@disposable.example')) {
    refuse(400, 'Disposable email addresses are not allowed');
  }
}

export function addRecoveryEmailRoutes(app: App, world: World, codes: MailedCodes): void {
  // The session that made the change is left out, as it has the answer to its own request.
  const tellOthers = ({ user, session }: SignedIn) =>
    world.events.send(user.id, 'profile.changed', undefined, { exceptSession: session.id });

  app.get('/v1/recovery-email/status', (c) => {
    const { user } = signedIn(c, world);
    // During a change the verified address is shown, not the one that still waits for its code.
    const email = user.recoveryEmail.address ?? user.recoveryEmail.pending;
    // Spreading null adds nothing, so without an address the answer has no `email` key at all.
    return c.json({ status: recoveryEmailStatus(user), ...(email && { email }) });
  });

  app.post('/v1/recovery-email/set', async (c) => {
    const caller = signedIn(c, world);
    const { user } = caller;
    const { email, password } = await readBody(c, { email: filledText, password: hash });
    expectPassword(user, password);
    expectUsableEmail(user, email);
    if (user.recoveryEmail.address) refuse(400, 'Recovery email is already set');
    // Sending comes before storing: if the code can't be sent, the refusal leaves no pending
    // address behind.
    codes.send(user, 'recovery-email', email);
    user.recoveryEmail.pending = email;
    tellOthers(caller);
    return c.json({ success: true });
  });

  app.put('/v1/recovery-email/change', async (c) => {
    const { user } = signedIn(c, world);
    const { email, password } = await readBody(c, { email: filledText, password: hash });
    expectPassword(user, password);
    if (!user.recoveryEmail.address) refuse(400, 'No verified recovery email');
    expectUsableEmail(user, email);
    codes.send(user, 'recovery-email', email);
    // `address` keeps its old value until the new one is verified.
    user.recoveryEmail.pending = email;
    return c.json({ success: true });
  });

  app.post('/v1/recovery-email/verify', async (c) => {
    const caller = signedIn(c, world);
    const { user } = caller;
    const { code } = await readBody(c, { code: filledText });
    if (!user.recoveryEmail.pending) refuse(400, 'No pending verification');
    // A wrong code stops here, before the code is spent, so the user can try again.
    codes.check(user, 'recovery-email', code);
    codes.spend(user, 'recovery-email');
    user.recoveryEmail = { address: user.recoveryEmail.pending, pending: null };
    tellOthers(caller);
    return c.json({ success: true });
  });

  app.post('/v1/recovery-email/resend', async (c) => {
    const { user } = signedIn(c, world);
    await expectNoBody(c);
    if (!user.recoveryEmail.pending) refuse(400, 'No pending verification');
    codes.send(user, 'recovery-email', user.recoveryEmail.pending);
    return c.json({ success: true });
  });

  app.post('/v1/recovery-email/remove', async (c) => {
    const caller = signedIn(c, world);
    const { user } = caller;
    const { password } = await readBody(c, { password: hash });
    expectPassword(user, password);
    if (!user.recoveryEmail.address) refuse(400, 'No verified recovery email');
    // This also drops a change under way; verify then refuses its code, as nothing is pending.
    user.recoveryEmail = { address: null, pending: null };
    tellOthers(caller);
    return c.json({ success: true });
  });
}
