/*
 * Holds the fixed accounts, alias keys and escrow key that the seed and the tests share. The
 * values of an account depend on each other: the phrase gives `xpub`, `xpub` gives `publicKey`,
 * and the password opens `encryptedSeedPhrase`. The alias keys hang on Alice's `xpub`, and the
 * escrow key on Olivia's phrase and the workspace id `ws_1`. Changing one value therefore means
 * computing those that follow from it anew. Noah stands apart with a one-time password and an
 * invitation, as he has no phrase or keys yet.
 */
import type { Membership } from '../world/types';

/**
 * The demo accounts with their public keys, so that the service starts without deriving them. A test derives them from
 * the phrases and compares.
 */
export interface SeedAccount {
  /**
   * Only a label, which also names the test case for the account; no key depends on it.
   */
  name: string;
  address: string;
  /**
   * Kept in plain text because tests derive the key that opens `encryptedSeedPhrase` from it. A
   * new password needs the phrase to be encrypted again, while the public keys stay the same.
   */
  password: string;
  /**
   * The root of the account's keys, as words separated by single spaces. Changing it invalidates
   * `xpub`, `publicKey` and `encryptedSeedPhrase` together.
   */
  phrase: string;
  /**
   * The child of `xpub` at index 0, as hexadecimal text with the `0x` prefix. The keys of aliases
   * use other indexes of the same parent.
   */
  publicKey: string;
  /**
   * The extended public key of the account's node. Further public keys can be derived from it
   * without the phrase, but no private ones.
   */
  xpub: string;
  /** The phrase, encrypted with the password by the account's client. */
  encryptedSeedPhrase: string;
  /**
   * Set for the three accounts of the acme.example workspace and left out for Alice, Bob and
   * Carol.
   */
  role?: Membership['role'];
}

/**
 * The repeated word ends with a space each time, so eleven repeats and the last word make a phrase
 * of twelve words. The alias keys below belong to this `xpub`, so they have to change along with
 * the phrase.
 */
export const ALICE: SeedAccount = {
  name: 'Alice Hart',
  address: 'alice@vorlix.example',
  password: 'Vorlix#2024',
  phrase: `${'abandon '.repeat(11)}about`,
  publicKey: '0x020a689d5bcd523c8572bf03fc0c11f0b7d2f6deccdddf80a8bcfa0c8fee6d11b7',
  xpub: 'xpub6H6LG2We64bdwqNF7gNkUJ5EvDibiT2gbs77oonbawV86XE3eMxZf9czGQ9CPdSzsdsHLnLEjiJJEDnFMAyLrWATesaVbTYeggBXMHaFKLg',
  encryptedSeedPhrase:
    'f098c4bb593a95159a14e408c4849acd:ccb097765d27a8ddc8c62187617949044737432defd5c9e6f8b51ef35b3f41ae9aad6a783de1473c7b2d264ffb31aab3857282091a0dc5a389f68f966bda4d90293b4ac58f940ce01c1cd506b061c7a87a88f753e34cc25f89f5a60befc60346',
};

/** The keys of Alice's aliases, by derivation path. */
export const ALICE_ALIAS_KEYS = {
  7: '0x020dd95bc8be21e62224da05d9badcf7cde3db7406eb232ad2858c49cfb0bd1fb5',
  8: '0x03db78c8e36f9e84d1cbb67b4a26f4a6fda60f3d1d9d8f75b134f8052504b4590a',
  9: '0x0358c60d35ef71b82c189bfdb8071dfe2d9e3bac7d561e1a5070fbc469811b8d37',
};

/**
 * Bob's key at index 0 opens his own copy of the seeded message secret, so a new phrase here also
 * requires that copy to be sealed again.
 */
export const BOB: SeedAccount = {
  name: 'Bob Stone',
  address: 'bob@vorlix.example',
  password: 'Harbour!77',
  phrase: 'legal winner thank year wave sausage worth useful legal winner thank yellow',
  publicKey: '0x0386cf10dc7aa6cb65bc83001483c797dfe80c1c5dd7d35aa9d308baf0700822d8',
  xpub: 'xpub6GHX67o8b2FsGkd7JAmjPWW6cJWF66FMv2QjopQVZEP9B8jRsuz3Fz4iuMwSVT4abgEAzdwHSxos85z7RDqTvRxjePnTqh5a4vGCnDyrKkJ',
  encryptedSeedPhrase:
    '9900f33e604b4f621d83d9783a4f0bbe:decd19fc8be95a9f26fa2829418df4befb661c57aa59fd10ac7fa2d91a4d34894ef294159d370cd9641f1f0cf9bf80254ffdfcea4d34dc1aadbd1021e6881b29b78e9676ff2061e686ab3d474aa4c775',
};

export const CAROL: SeedAccount = {
  name: 'Carol Reyes',
  address: 'carol@vorlix.example',
  password: 'Meadow#5150',
  phrase: 'letter advice cage absurd amount doctor acoustic avoid letter advice cage above',
  publicKey: '0x02e55b9fac45ad928ed5e1a6c50d6e0c751c4bcd0f21d460a0e7959f1f0bbc7814',
  xpub: 'xpub6G6dU1MExhR2RiAGhbZ1TxTBViFTmPF6iH8dNMh65bHRbU4jWfMdVu3EPqTPGsu2viyHsaS46DL7kzUWgeLGssXTGy9ren8FXTBEVwwRmcM',
  encryptedSeedPhrase:
    '89e8cb7f4594c2bd04eb95a086e64c59:08d3a23a909257f6556dab435d957c329ab9df383a93ba1467a6aa31b0b96ef05b512ff4cf7567952b8731522f659e535a6b14a442ac7f757ee5d5c2a4e1124f401869ee7233ae254188d6167b771814',
};

/**
 * This phrase serves twice: for Olivia's own keys and for the escrow key at the end. Replacing it
 * makes `ESCROW.publicKey` wrong too, while `ESCROW.derivePath` stays, as it follows from the
 * workspace id alone.
 */
export const OLIVIA: SeedAccount = {
  name: 'Olivia Park',
  address: 'olivia@acme.example',
  password: 'Orchard$901',
  phrase: 'ozone drill grab fiber curtain grace pudding thank cruise elder eight picnic',
  publicKey: '0x0222ac29727016cf1ae40544204ca539238c4fed45c26f9df9aab0860451104f98',
  xpub: 'xpub6HC1EF1gv55GLCPgBWiAaC3jEQkyxWq33jGR8EftEoXgbPcoeS79kC3WoQj3y29KRgvn44CDY49coUr7i2mDvfm2qpx3wLAtGaMP99h5ERP',
  encryptedSeedPhrase:
    '821eb39ccb8fae4b6c1a193357c927eb:8fdf1812c8003b208ee51c3e2cb2657f412e68d70432d035b65d4d030511033a767111b4113b42b4a3e7604bfc5a95b23625aa4325a31a66d198fd7b79605fbf59e654556539bdff231d2486bb075293',
  role: 'owner',
};

/**
 * The phrase has eighteen words where the other accounts have twelve, so its encrypted form is
 * longer as well. Code that handles phrases cannot count on one fixed length.
 */
export const ADAM: SeedAccount = {
  name: 'Adam Cole',
  address: 'adam@acme.example',
  password: 'Granite%22x',
  phrase:
    'gravity machine north sort system female filter attitude volume fold club stay feature office ecology stable narrow fog',
  publicKey: '0x03ec275f697813460d6693c5891d3144bc192faabb0363556ef306372661bb3fc1',
  xpub: 'xpub6G16o69gzzFx1aES6FCQNuA2k4u22uKuW32oVhYpGJf4K8ofcpde7qH1rEd5fsyojNLamxw9RrQe9UPvWJq13fm8tkdZUnxkybPFxvrtw2t',
  encryptedSeedPhrase:
    '3913c1bda1872a090d95b2fbc437a742:22121e395fb883f7a0aacedda0d579c579bd7b81358d524b7db08cdf95deb4740fd9ef4f9f1bf9c36dc20cc06461d8e790e8bf2c06d5187feefc1edf6699536bd3a304cb482cd5426cb1bd6aea8c3eda1097567b414a856851bb3292267bb887449750d0865eb0859b4f2b6695e997b13f653f3d360bd0d569a9cd462d08fbb0',
  role: 'admin',
};

/**
 * A plain member, with neither the owner's nor an administrator's rights, which makes her the
 * account for checking what a member is refused.
 */
export const MIA: SeedAccount = {
  name: 'Mia Lund',
  address: 'mia@acme.example',
  password: 'Lantern&88',
  phrase: 'scheme spot photo card baby mountain device kick cradle pact join borrow',
  publicKey: '0x03f1adc65aae96aa5352f0daec48b83409c333f21a5dbe71acc7bdf271b9662bc3',
  xpub: 'xpub6FtKdAACq2WSeTSYZLtNKuaY1Z2etURrLifo4eg3kQ89x37sSLhX4zDZJJGegYwr3vrCUmfbsrYacGLxnBz9AzPLkpXNM5wf82nomBeSXZW',
  encryptedSeedPhrase:
    'f1242c6bcb9e0754be742b402389f1df:37f0ca439efdff42591a3e422f21ae42fa562cd4e3a7cbb0dc8533bd1e5203cec63232d89331bd55e8843338f16aefd89e00ac8396411e2c8eba775f014f21accdd7a10984ebbcc0311de09b51c4b547',
  role: 'member',
};

/** A member that the administrator has created, not activated yet. */
export const NOAH = {
  name: 'Noah Reed',
  address: 'noah@acme.example',
  oneTimePassword: 'ABCD-EFGH-JKLM-NPQR',
  invitation: 'invite-noah',
};

/** The workspace's escrow key, derived from Olivia's phrase. */
export const ESCROW = {
  derivePath: 404182517,
  publicKey: '0x03a74bc1762537c2a04a06c8a7b2670a83593c516cd7d78895329858149dcda53c',
};
