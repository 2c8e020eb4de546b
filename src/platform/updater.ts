import { beginsAsPackage } from './packageFile';
import { openBlob } from './pageFiles';
import { addToDevice } from './vorlixDevice';

/** Simulates a phone on which the user installs packages by hand. */
let pretended: { canInstall: boolean; installed: string[] } | undefined;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setPackageInstaller: (installer) => {
      pretended = installer;
    },
  });
}

/**
 * Whether the application came as a package from the service's own site, not from a store. Its updates then come from
 * there too.
 */
export const isWebDistribution = (): boolean => pretended !== undefined;

export const canInstallPackages = async (): Promise<boolean> => pretended?.canInstall ?? false;

/** Opens the setting in which the user allows this application to install packages. */
export async function openInstallPermissionSettings(): Promise<void> {
  if (pretended) pretended.canInstall = true;
}

/**
 * Whether a file begins like a package. A proxy or a network's sign-in page may have answered instead of the service.
 */
export async function isPackage(path: string): Promise<boolean> {
  return beginsAsPackage(new Uint8Array(await (await openBlob(path)).slice(0, 4).arrayBuffer()));
}

/** Hands the file to the system's installer, which asks the user. */
export async function installPackage(path: string): Promise<void> {
  if (!pretended) throw new Error('A browser installs no packages');
  pretended.installed.push(path);
}
