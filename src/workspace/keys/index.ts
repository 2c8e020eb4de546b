export { EscrowKeyHint } from './EscrowKeyHint';
