export { type Change, carryOut } from './carryOut';
export { type ChangeEnd, type EndTellers, type KnownEnd, notSent, sayUnknown, tellEnd } from './ends';
