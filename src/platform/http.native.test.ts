/*
 * Checks that `readBytes` joins the pieces of a streamed body and passes on an error that comes
 * after some of them.
 */
import { expect, test } from 'vitest';
import { readBytes } from './http.native';

const answer = (chunks: number[][], failure?: Error) =>
  new Response(
    new ReadableStream({
      // Each pull hands out one piece. An empty piece is truthy too, so only an empty list ends or
      // breaks the stream.
      pull(controller) {
        const chunk = chunks.shift();
        if (chunk) controller.enqueue(new Uint8Array(chunk));
        else if (failure) controller.error(failure);
        else controller.close();
      },
    }),
  );

test('a body is read whole, and one that breaks off is rejected', async () => {
  expect(await readBytes(answer([[1, 2], [], [3]]))).toEqual(new Uint8Array([1, 2, 3]));
  expect(await readBytes(new Response(null))).toEqual(new Uint8Array());
  await expect(readBytes(answer([[1, 2]], new Error('unexpected end')))).rejects.toThrow('unexpected end');
});
