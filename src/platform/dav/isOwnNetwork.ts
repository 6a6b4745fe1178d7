/** This machine or the network at home, where nobody else listens. */
export function isOwnNetwork(host: string): boolean {
  if (!/[.:]/.test(host) || /\.(local|lan|internal|home\.arpa|localhost)$/i.test(host)) return true;
  return (
    /^(127|10|192\.168|169\.254|172\.(1[6-9]|2\d|3[01]))\.[\d.]+$/.test(host) || /^\[(::1\]$|f[cd]|fe80:)/i.test(host)
  );
}
