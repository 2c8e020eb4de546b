import * as v from 'valibot';

const HeightSchema = v.pipe(v.number(), v.finite(), v.gtValue(0));

const PostSchema = v.union([
  // A page may send only a number: its height. Then it counts as complete.
  v.pipe(
    HeightSchema,
    v.transform((height) => ({ type: 'height' as const, height, ready: true, painted: true })),
  ),
  v.pipe(
    v.object({ type: v.literal('copyTemplate'), target: v.pipe(v.string(), v.nonEmpty()) }),
    v.transform(({ target }) => ({ type: 'copy' as const, target })),
  ),
  v.pipe(
    v.object({ type: v.literal('started') }),
    v.transform(({ type }) => ({ type })),
  ),
  v.pipe(
    v.object({ type: v.literal('place'), top: v.pipe(v.number(), v.finite()) }),
    v.transform(({ type, top }) => ({ type, top })),
  ),
  v.pipe(
    v.object({ type: v.literal('grown'), top: v.pipe(v.number(), v.finite()), distance: HeightSchema }),
    v.transform(({ type, top, distance }) => ({ type, top, distance })),
  ),
  v.pipe(
    v.object({
      height: HeightSchema,
      ready: v.fallback(v.boolean(), false),
      painted: v.fallback(v.boolean(), true),
    }),
    v.transform((report) => ({ type: 'height' as const, ...report })),
  ),
]);

/** Reads a message of a mail page. Null for anything else, because the sender's HTML may try to send messages too. */
export function readBridgeMessage(text: string): v.InferOutput<typeof PostSchema> | null {
  try {
    const post = v.safeParse(PostSchema, JSON.parse(text));
    return post.success ? post.output : null;
  } catch {
    return null;
  }
}
