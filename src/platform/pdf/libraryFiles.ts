declare const require: {
  /** The bundler replaces this call. */
  context: (folder: string, recursive: boolean, filter: RegExp) => (file: string) => string | undefined;
};

/** pdf.js's own files: character maps, decoders, and fonts for symbols. The bundler puts each beside the application. */
const addresses = require.context(
  '../../../node_modules/pdfjs-dist',
  true,
  /\/(cmaps\/[^/]+\.bcmap|wasm\/(openjpeg|jbig2)\.wasm|standard_fonts\/Foxit(Symbol|Dingbats)\.pfb)$/,
);

const PATIENCE_MS = 30_000;

/** Rejects for all other files: the name comes from a document. */
export async function readLibraryFile(name: string): Promise<ArrayBuffer> {
  const address = addresses(`./${name}`);
  if (!address) throw new Error(`pdf.js has no file ${name}`);
  const answer = await fetch(address, { signal: AbortSignal.timeout(PATIENCE_MS) });
  if (!answer.ok) throw new Error(`${address} answered ${answer.status}`);
  return answer.arrayBuffer();
}
