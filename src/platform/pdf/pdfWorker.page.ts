// Runs in a worker of the page that shows the document.
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';

export default '';
