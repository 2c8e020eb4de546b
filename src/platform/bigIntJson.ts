declare global {
  interface BigInt {
    toJSON(): string;
  }
}

/** `JSON.stringify` throws on big integers. The libraries for keys expect them as decimal texts. */
export function writeBigIntsAsText(): void {
  BigInt.prototype.toJSON = function toJSON() {
    return this.toString();
  };
}
