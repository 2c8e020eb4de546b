import { lazy, Suspense } from 'react';
import { StyleSheet } from 'react-native';
import { toFileUri } from './filePath';
import type { PdfViewProps } from './pdfView';

export type { PdfViewProps } from './pdfView';

/** Its native half wakes up with the first document. */
const Pdf = lazy(() => import('react-native-pdf'));

export function PdfView({ path, onLoad, onPage, onTap, onError }: PdfViewProps) {
  return (
    <Suspense fallback={null}>
      <Pdf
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
        onLoadComplete={onLoad}
        onPageChanged={onPage}
        onPageSingleTap={onTap}
        onError={(error) => {
          console.warn('[PDF] The document could not be shown', error);
          onError();
        }}
        style={styles.view}
      />
    </Suspense>
  );
}

const styles = StyleSheet.create({ view: { flex: 1, backgroundColor: '#000000' } });
