import { beginsAsPackage } from './packageFile';
import { openBlob } from './pageFiles';
import { addToDevice } from './vorlixDevice';

/** A phone on which packages are installed by hand, for trying it out. */
let pretended: { canInstall: boolean; installed: string[] } | undefined;
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setPackageInstaller: (installer) => {
      pretended = installer;
    },
  });
}

/** The build came as a package from the service itself, not from a store: its updates do too. */
export const isWebDistribution = (): boolean => pretended !== undefined;

export const canInstallPackages = async (): Promise<boolean> => pretended?.canInstall ?? false;

/** Where the user allows this application to install packages. */
export async function openInstallPermissionSettings(): Promise<void> {
  if (pretended) pretended.canInstall = true;
}

/** Whether a file begins as packages do. Whatever stands between may answer with a page of its own instead. */
export async function isPackage(path: string): Promise<boolean> {
  return beginsAsPackage(new Uint8Array(await (await openBlob(path)).slice(0, 4).arrayBuffer()));
}

/** Hands the file to the system's installer, which asks the user. */
export async function installPackage(path: string): Promise<void> {
  if (!pretended) throw new Error('A browser installs no packages');
  pretended.installed.push(path);
}
