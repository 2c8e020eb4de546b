/** What is sealed is read on the device alone: its text never goes to a service that could read it. */
export const ENCRYPTED_REFUSAL = "For privacy reasons, AI can't access encrypted messages";
