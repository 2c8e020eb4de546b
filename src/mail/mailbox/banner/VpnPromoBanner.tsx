export function VpnPromoBanner() {
  return null;
}
