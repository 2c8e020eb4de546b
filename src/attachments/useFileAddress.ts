import { useEffect, useState } from 'react';
import { createFileAddress, releaseFileAddress } from '@/platform/fileAddress';

/**
 * The URL by which an image view can show a file of the device. Undefined until it is known, null if the file is
 * missing.
 */
export function useFileAddress(path: string | undefined): string | null | undefined {
  const [shown, setShown] = useState<{ path: string; address: string | null }>();

  useEffect(() => {
    if (!path) return;
    let isWanted = true;
    let created: string | undefined;
    createFileAddress(path).then(
      (address) => {
        created = address;
        if (isWanted) setShown({ path, address });
        else releaseFileAddress(address);
      },
      () => isWanted && setShown({ path, address: null }),
    );
    return () => {
      isWanted = false;
      setShown(undefined);
      if (created) releaseFileAddress(created);
    };
  }, [path]);

  return shown && shown.path === path ? shown.address : undefined;
}
