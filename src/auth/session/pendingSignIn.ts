let pendingUsername: string | null = null;

/** The next time the sign-in screen comes into focus it begins with this name. */
export function setPendingSignInUsername(name: string | null | undefined): void {
  pendingUsername = name || null;
}

export function takePendingSignInUsername(): string | null {
  const name = pendingUsername;
  pendingUsername = null;
  return name;
}
