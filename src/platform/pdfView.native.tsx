import { lazy, Suspense, useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { PdfRef } from 'react-native-pdf';
import { toFileUri } from './filePath';
import type { PdfViewProps } from './pdfView';

export type { PdfViewProps } from './pdfView';

/** Loaded with the first document, so that its native part doesn't slow down the start. */
const Pdf = lazy(() => import('react-native-pdf'));

export function PdfView({ path, onLoad, onPage, onTap, onError }: PdfViewProps) {
  const pdf = useRef<PdfRef>(null);
  const page = useRef(1);
  return (
    <Suspense fallback={null}>
      <Pdf
        ref={pdf}
        source={{ uri: toFileUri(path) }}
        enablePaging={false}
        horizontal={false}
        enableRTL={false}
        enableAntialiasing
        enableDoubleTapZoom
        minScale={1}
        maxScale={4}
        fitPolicy={0}
        spacing={12}
        showsHorizontalScrollIndicator={false}
        showsVerticalScrollIndicator={false}
        renderActivityIndicator={() => <></>}
        onLoadComplete={(pageCount) => {
          onLoad(pageCount);
          // When the phone is turned, the library may load the document again and show its first page.
          if (page.current > 1) pdf.current?.setPage(page.current);
        }}
        onPageChanged={(current, pageCount) => {
          page.current = current;
          onPage(current, pageCount);
        }}
        onPageSingleTap={onTap}
        onError={(error) => {
          console.warn('[PDF] The document could not be shown', error);
          onError(/password/i.test(String(error)));
        }}
        style={styles.view}
      />
    </Suspense>
  );
}

const styles = StyleSheet.create({ view: { flex: 1, backgroundColor: '#000000' } });
