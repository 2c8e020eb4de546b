export { type Change, carryOut, type Holding } from './carryOut';
export {
  type ChangeEnd,
  type EndTellers,
  isNotSent,
  type KnownEnd,
  notSent,
  readEnd,
  sayUnknown,
  type TellUnknown,
  tellEnd,
  waitForEnd,
} from './ends';
