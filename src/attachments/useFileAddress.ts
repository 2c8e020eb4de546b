import { useEffect, useState } from 'react';
import { createFileAddress, releaseFileAddress } from '@/platform/fileAddress';

/** What an image view shows a file of the device by: `undefined` until it is known, null when the file is gone. */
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
