/*
 * Tells whether this build is out of date and runs its update. In a web distribution, startUpdate
 * checks the permission to install, downloads the package into the cache folder, checks it and
 * passes it to the installer; elsewhere it opens the rule's URL. Status and progress belong to
 * each component that calls the hook, while the set of running downloads is shared by the whole
 * module.
 */
import { useRef, useState } from 'react';
import { deviceInfo } from '@/platform/deviceInfo';
import { fileSystem } from '@/platform/fileSystem';
import { downloadToFile } from '@/platform/fileTransfer';
import { openUrl } from '@/platform/links';
import {
  canInstallPackages,
  installPackage,
  isPackage,
  isWebDistribution,
  openInstallPermissionSettings,
} from '@/platform/updater';
import type { InAppUpdateState } from '@/settings/profile/useOfferedUpdate';
import { useAppSelector } from '@/store/hooks';
import { useIsOpen } from '@/ui/hooks';
import { selectPlatformUpdateConfig } from '../remoteConfig/selectUpdateRules';
import { findDueUpdate } from './dueUpdate';

const PROGRESS_INTERVAL_MS = 250;
/** The download fails after this time without a new piece. The user can then try again. */
const SILENCE_LIMIT_MS = 60_000;
/**
 * Must match the names that downloadPackage builds, or old packages would stay in the cache
 * folder.
 */
const PACKAGE_NAME = /^vorlixmail-update-.+\.apk$/;
/**
 * Keeps names apart when two downloads begin in the same millisecond.
 */
let downloads = 0;
const underWay = new Set<string>();

/** Deletes downloaded packages, which are large and no longer needed after the installation or its cancellation. */
async function removeOldPackages(folder: string): Promise<void> {
  const old = (await fileSystem.readDir(folder)).filter(
    ({ name, path }) => PACKAGE_NAME.test(name) && !underWay.has(path),
  );
  await Promise.all(old.map(({ path }) => fileSystem.unlink(path)));
}

/** Resolves to the package's path. Rejects unless the whole package has arrived. */
async function downloadPackage(url: string, onProgress: (percent: number) => void): Promise<string> {
  const folder = fileSystem.CachesDirectoryPath;
  // A failed cleanup costs only space, so the download goes on.
  await removeOldPackages(folder).catch((error) =>
    console.warn('[Update] An old package could not be deleted:', error),
  );
  downloads += 1;
  const path = `${folder}/vorlixmail-update-${Date.now()}-${downloads}.apk`;
  // Entered before the download starts, so that a cleanup begun by another component spares the
  // unfinished file.
  underWay.add(path);
  const { status } = downloadToFile({
    url,
    path,
    patienceMs: SILENCE_LIMIT_MS,
    progressIntervalMs: PROGRESS_INTERVAL_MS,
    onProgress: (received, expected) => {
      // Without a known size no percentage is reported. 5 of 20 bytes give 25, and the result
      // stops at 100 if more arrives than expected.
      if (expected > 0) onProgress(Math.min(100, Math.round((received / expected) * 100)));
    },
  });
  try {
    const answer = await status;
    if (answer < 200 || answer > 299)
      throw new Error(`The request for the package was answered with ${answer}`);
    // A successful answer can still carry something else, such as an error page, so the file
    // itself is checked.
    if (!(await isPackage(path))) throw new Error('The downloaded file is no package');
    return path;
  } catch (failure) {
    // A failure to delete is swallowed so that the caller receives the original one.
    await fileSystem.unlink(path).catch(() => undefined);
    throw failure;
  } finally {
    underWay.delete(path);
  }
}

/** The update for this build, and the function that installs it. */
export function useInAppUpdate(): InAppUpdateState {
  const rule = useAppSelector(selectPlatformUpdateConfig);
  // Looks at the rule and the installed version only. Unlike selectDueUpdate, it waits neither for
  // the configuration to load nor for the unlocking.
  const due = findDueUpdate(rule, deviceInfo.appVersion);
  const [{ status, progress }, setState] = useState<Pick<InAppUpdateState, 'status' | 'progress'>>({
    status: 'idle',
    progress: 0,
  });
  const isOpen = useIsOpen();
  const isRunning = useRef(false);
  const show = (next: InAppUpdateState['status'], percent = 0) => {
    // Once isOpen() is false the state is left alone, but a running download is not cancelled.
    if (isOpen()) setState({ status: next, progress: percent });
  };

  const install = async () => {
    // The attempt ends after the settings were opened. 'needsPermission' is not a busy status, so
    // the button stays enabled and the next press checks again.
    if (!(await canInstallPackages())) {
      await openInstallPermissionSettings();
      show('needsPermission');
      return;
    }
    show('downloading');
    const path = await downloadPackage(rule.storeUrl, (percent) => show('downloading', percent));
    show('installing', 100);
    await installPackage(path);
    show('idle');
  };

  const startUpdate = async () => {
    // A ref changes at once, whereas the button is disabled only after the next render. A second
    // quick press therefore stops here.
    if (!rule.storeUrl || isRunning.current) return;
    isRunning.current = true;
    try {
      if (isWebDistribution()) await install();
      else await openUrl(rule.storeUrl);
    } catch (error) {
      console.warn('[Update] The update did not start:', error);
      // A link that could not be opened is only logged, and the status stays 'idle'.
      if (isWebDistribution()) show('error');
    }
    // Reached after a failure too, because the catch does not throw again. Otherwise "Try again"
    // would do nothing.
    isRunning.current = false;
  };

  return {
    isWebDistribution: isWebDistribution(),
    updateAvailable: due !== null,
    targetVersion: due?.version ?? rule.recommended,
    status,
    progress,
    isBusy: status === 'downloading' || status === 'installing',
    startUpdate: () => void startUpdate(),
  };
}
