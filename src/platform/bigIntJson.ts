declare global {
  interface BigInt {
    toJSON(): string;
  }
}

/** JSON refuses big integers by itself; the libraries for keys expect them as decimal texts. */
export function writeBigIntsAsText(): void {
  BigInt.prototype.toJSON = function toJSON() {
    return this.toString();
  };
}
