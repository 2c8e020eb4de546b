/** The milliseconds that this process worked on something; whatever else the machine is busy with doesn't count. */
export function measureWork(work: () => void): number {
  const before = process.cpuUsage();
  work();
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000;
}
