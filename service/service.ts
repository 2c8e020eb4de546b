/*
 * Creates the service's state and brings it back to the seed. The gate, the tokens and the codes
 * are handed the same world object when they are made. For that reason `resetService` empties and
 * refills this object and clears its helpers in place, instead of building new ones.
 */
import { Traffic } from './http/traffic';
import { fillWorld, type SeedOptions } from './seed/fillWorld';
import { MailedCodes } from './world/codes';
import { IdentityGate } from './world/identity';
import { OneTimeTokens } from './world/oneTimeTokens';
import { SocketTokens } from './world/socketTokens';
import { createWorld, emptyWorld, type World } from './world/world';

const ACTIVATION_MS = 30 * 60_000;
const PASSWORD_RESET_MS = 900_000;

/** One running service, with its data and its checks of requests. */
export interface Service {
  world: World;
  gate: IdentityGate;
  traffic: Traffic;
  socketTokens: SocketTokens;
  codes: MailedCodes;
  activations: OneTimeTokens;
  passwordResets: OneTimeTokens;
}

export function createService(): Service {
  const world = createWorld();
  fillWorld(world);
  return {
    world,
    gate: new IdentityGate(world),
    traffic: new Traffic(),
    socketTokens: new SocketTokens(world),
    codes: new MailedCodes(world),
    activations: new OneTimeTokens(world, ACTIVATION_MS),
    passwordResets: new OneTimeTokens(world, PASSWORD_RESET_MS),
  };
}

/** Restores the seed data, as after a restart. */
export function resetService(service: Service, options: SeedOptions): void {
  service.world.events.dropAll();
  service.traffic.clear();
  service.gate.reset();
  service.socketTokens.clear();
  service.codes.clear();
  service.activations.clear();
  service.passwordResets.clear();
  // `fillWorld` adds to what is there, so the world must be emptied first, or a second `ws_1`
  // would join the old one.
  emptyWorld(service.world);
  fillWorld(service.world, options);
}
