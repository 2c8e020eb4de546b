/**
 * The secret of all seeded user-to-user messages, and the same secret encrypted for each person who can read one.
 * Encrypting takes tens of milliseconds each time, so the results are stored here.
 */
export const SECRET = '5d1f0c7a93b24e68a0c4d2f1b7e9860a';

export const SEALED_FOR = {
  alice:
    '04657904ad0a9b22cae8e6d825d3a6e6a56c3b63b244603689d6b422188d62ca6f22e20b70dfee7890daa7dfe2bc0a9ecf1d8411f4ace3ee87851fae553d794b0eb635e5be959c8674b3a618bf75ac0fe86bcb907e8a393f98baf275c11da3aad071a5b5f5bc3bc2ee61ab923bde9076b557e88d03254a9657fa67e88b1ff146cd',
  bob: '04febda4408dc014739f545a1b526d8271099e95748f7754ce171612c2464d8fc03e33afd5b23009cc533f26702ba84d71bac67f8bfae74bf4bfacbf6737b26e76a7972400628fef4041bc65bd9d8e070801dc0b93ba55ca7f53b3b3911097863c19d9312ab9f5ca82b47a2a6978c1c05069e919b0e52ce39620753cf51e68d92f',
  /** Encrypted as older clients did it, from the sixteen bytes themselves. For the alias "sales". */
  aliceSales:
    '04b9e717a213d917e9c8ab24cee672daa3e6d0de023a6dc19d41d72069030c779b9c8595fce2bd395425b83d3c8a35fb75d148479a08b5cd51fe791be7e896256b1f7f460653a4526e7deda85e0a7861041ccfdd254b377279fd822c25a44d609287d2e193ae2cd88ad157a5a2bc81d0e4',
  /** For a valid key that belongs to no account. */
  nobody:
    '04adb907134e879e041ddfca10a71b1954c159915d4777ec6eaf9a9bae646b826a2ebaf162569637ebcd1d54020ee8c9738c0d3d842e819492743b926f704127a8bc5ecc092459b9e41e68e2c680a1dac9e13ec2d2bfe9c43c51958b9cf699ebd1b4173ec0cdbdb142aece3d01b68bcbafe7bb86e20a88df2219707694915e6162',
};
