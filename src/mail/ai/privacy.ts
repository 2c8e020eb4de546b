/** Sealed mail is only read on the device: its text never goes to a service that could read it. */
export const ENCRYPTED_REFUSAL = "For privacy reasons, AI can't access encrypted messages";
