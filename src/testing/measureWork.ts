/** The processor time that this process needs for the work, in milliseconds. Other processes don't change it. */
export function measureWork(work: () => void): number {
  const before = process.cpuUsage();
  work();
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000;
}
