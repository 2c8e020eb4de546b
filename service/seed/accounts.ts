import type { Membership } from '../world/types';

/**
 * The demo accounts. What is public of their keys stands here, so that the start waits for no derivation; a test
 * derives it anew from the phrases.
 */
export interface SeedAccount {
  name: string;
  address: string;
  password: string;
  phrase: string;
  publicKey: string;
  xpub: string;
  role?: Membership['role'];
}

export const ALICE: SeedAccount = {
  name: 'Alice Hart',
  address: 'alice@vorlix.example',
  password: 'Vorlix#2024',
  phrase: `${'abandon '.repeat(11)}about`,
  publicKey: '0x020a689d5bcd523c8572bf03fc0c11f0b7d2f6deccdddf80a8bcfa0c8fee6d11b7',
  xpub: 'xpub6H6LG2We64bdwqNF7gNkUJ5EvDibiT2gbs77oonbawV86XE3eMxZf9czGQ9CPdSzsdsHLnLEjiJJEDnFMAyLrWATesaVbTYeggBXMHaFKLg',
};

/** The keys of Alice's aliases, by derive path. */
export const ALICE_ALIAS_KEYS = {
  7: '0x020dd95bc8be21e62224da05d9badcf7cde3db7406eb232ad2858c49cfb0bd1fb5',
  8: '0x03db78c8e36f9e84d1cbb67b4a26f4a6fda60f3d1d9d8f75b134f8052504b4590a',
  9: '0x0358c60d35ef71b82c189bfdb8071dfe2d9e3bac7d561e1a5070fbc469811b8d37',
};

export const BOB: SeedAccount = {
  name: 'Bob Stone',
  address: 'bob@vorlix.example',
  password: 'Harbour!77',
  phrase: 'legal winner thank year wave sausage worth useful legal winner thank yellow',
  publicKey: '0x0386cf10dc7aa6cb65bc83001483c797dfe80c1c5dd7d35aa9d308baf0700822d8',
  xpub: 'xpub6GHX67o8b2FsGkd7JAmjPWW6cJWF66FMv2QjopQVZEP9B8jRsuz3Fz4iuMwSVT4abgEAzdwHSxos85z7RDqTvRxjePnTqh5a4vGCnDyrKkJ',
};

export const CAROL: SeedAccount = {
  name: 'Carol Reyes',
  address: 'carol@vorlix.example',
  password: 'Meadow#5150',
  phrase: 'letter advice cage absurd amount doctor acoustic avoid letter advice cage above',
  publicKey: '0x02e55b9fac45ad928ed5e1a6c50d6e0c751c4bcd0f21d460a0e7959f1f0bbc7814',
  xpub: 'xpub6G6dU1MExhR2RiAGhbZ1TxTBViFTmPF6iH8dNMh65bHRbU4jWfMdVu3EPqTPGsu2viyHsaS46DL7kzUWgeLGssXTGy9ren8FXTBEVwwRmcM',
};

export const OLIVIA: SeedAccount = {
  name: 'Olivia Park',
  address: 'olivia@acme.example',
  password: 'Orchard$901',
  phrase: 'ozone drill grab fiber curtain grace pudding thank cruise elder eight picnic',
  publicKey: '0x0222ac29727016cf1ae40544204ca539238c4fed45c26f9df9aab0860451104f98',
  xpub: 'xpub6HC1EF1gv55GLCPgBWiAaC3jEQkyxWq33jGR8EftEoXgbPcoeS79kC3WoQj3y29KRgvn44CDY49coUr7i2mDvfm2qpx3wLAtGaMP99h5ERP',
  role: 'owner',
};

export const ADAM: SeedAccount = {
  name: 'Adam Cole',
  address: 'adam@acme.example',
  password: 'Granite%22x',
  phrase:
    'gravity machine north sort system female filter attitude volume fold club stay feature office ecology stable narrow fog',
  publicKey: '0x03ec275f697813460d6693c5891d3144bc192faabb0363556ef306372661bb3fc1',
  xpub: 'xpub6G16o69gzzFx1aES6FCQNuA2k4u22uKuW32oVhYpGJf4K8ofcpde7qH1rEd5fsyojNLamxw9RrQe9UPvWJq13fm8tkdZUnxkybPFxvrtw2t',
  role: 'admin',
};

export const MIA: SeedAccount = {
  name: 'Mia Lund',
  address: 'mia@acme.example',
  password: 'Lantern&88',
  phrase: 'scheme spot photo card baby mountain device kick cradle pact join borrow',
  publicKey: '0x03f1adc65aae96aa5352f0daec48b83409c333f21a5dbe71acc7bdf271b9662bc3',
  xpub: 'xpub6FtKdAACq2WSeTSYZLtNKuaY1Z2etURrLifo4eg3kQ89x37sSLhX4zDZJJGegYwr3vrCUmfbsrYacGLxnBz9AzPLkpXNM5wf82nomBeSXZW',
  role: 'member',
};

/** Created by the administrator, not yet activated. */
export const NOAH = {
  name: 'Noah Reed',
  address: 'noah@acme.example',
  oneTimePassword: 'ABCD-EFGH-JKLM-NPQR',
  invitation: 'invite-noah',
};

/** The escrow key that Olivia's phrase gives for the workspace. */
export const ESCROW = {
  derivePath: 404182517,
  publicKey: '0x03a74bc1762537c2a04a06c8a7b2670a83593c516cd7d78895329858149dcda53c',
};
