/*
 * Takes a picture from the cached file to the screen: the path comes from the cache,
 * useFileAddress turns it into an address, and Picture draws that. Until then a ring or a notice
 * stands in its place. A first failure to show the file clears the path, which makes the effect
 * ask for the file again, and a second one is final.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Picture } from '@/platform/picture';
import { useStableCallback } from '@/ui/hooks';
import { Typography } from '@/ui/typography';
import {
  ensureAttachmentFile,
  getAttachmentKey,
  getReadyAttachmentFile,
  useAttachmentStatus,
} from '../cache';
import { DownloadProgressRing } from '../DownloadProgressRing';
import type { AttachmentAuth } from '../types';
import { useFileAddress } from '../useFileAddress';
import type { Size } from './gallery/galleryMotion';
import type { ViewerImageItem } from './types';
import { viewerTexts } from './ViewerChrome';

interface ViewerImageProps {
  /**
   * Handed back through onSize, so one callback can serve several pages and needn't be a new
   * function for each, which would defeat memo.
   */
  page: number;
  item: ViewerImageItem;
  auth: AttachmentAuth;
  /** Increased each time the user tries again. */
  retries: number;
  /** Called with the picture's size in its own pixels. */
  onSize: (page: number, size: Size) => void;
}

/** One picture, which loads its file itself. */
export const ViewerImage = memo(function ViewerImage({
  page,
  item,
  auth,
  retries,
  onSize,
}: ViewerImageProps) {
  const { title, ref } = item;
  const key = getAttachmentKey(ref);
  const status = useAttachmentStatus(key);
  // Looks in the cache during the first render, so a file that is already there needs no request.
  const [path, setPath] = useState(() => getReadyAttachmentFile(key)?.path);
  // Counts only failures to show a file, not failed downloads. It isn't reset, so from 2 on the
  // notice stays for as long as the component is mounted.
  const [failures, setFailures] = useState(0);
  const address = useFileAddress(path);

  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again with each retry
  useEffect(() => {
    // With a path there is nothing to fetch, so a higher `retries` matters only while the path is
    // missing.
    if (path !== undefined) return;
    let isWanted = true;
    ensureAttachmentFile(ref, auth).then(
      (file) => isWanted && setPath(file.path),
      () => {
        // The attachment's status shows the error.
      },
    );
    // Only ignores a late result, so that it doesn't set the path of a picture that has changed or
    // gone.
    return () => {
      isWanted = false;
    };
  }, [path, ref, auth, retries]);

  /**
   * The phone may have deleted the cached file. Only a picture that can't be shown after another download counts as
   * damaged.
   */
  const fail = useStableCallback(() => {
    setFailures(failures + 1);
    // With failures at 0 this clears the path and the effect asks for the file again. At the next
    // failure the path stays, the count becomes 2 and the notice appears.
    if (failures === 0) setPath(undefined);
  });
  // Null means that the path leads to no usable file, which counts as a failure to show it. A
  // merely missing address doesn't count.
  const isGone = address === null;
  useEffect(() => {
    if (isGone) fail();
  }, [isGone, fail]);

  if (address && failures < 2) {
    return (
      <Picture
        address={address}
        fit="contain"
        isEnlarged
        label={title}
        onLoad={(size) => size.width > 0 && size.height > 0 && onSize(page, size)}
        onError={fail}
      />
    );
  }
  // Damage is tested before the download's status, because another tap can't help there.
  return (
    <View style={styles.place}>
      {failures > 1 || status.state === 'error' ? (
        <Typography style={viewerTexts.notice}>
          {failures > 1 ? "This image can't be shown" : "Couldn't load the image. Tap to retry"}
        </Typography>
      ) : (
        <ViewerRing progress={status.state === 'downloading' ? status.progress : null} />
      )}
    </View>
  );
});

/**
 * The PDF viewer uses it too. Both pass null while no download is running.
 */
export const ViewerRing = ({ progress }: { progress: number | null }) => (
  <DownloadProgressRing
    progress={progress}
    size={44}
    strokeWidth={3}
    color="#ffffff"
    trackColor="rgba(255,255,255,0.25)"
  />
);

const styles = StyleSheet.create({
  place: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 32 },
});
