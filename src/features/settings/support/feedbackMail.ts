import { buildSettings, type DeviceDescription } from '#platform';

/** A mail to the makers that begins with room to write and ends with what they have to know about the phone. */
export function feedbackMail(device: DeviceDescription): string {
  const facts = [`App: ${buildSettings.version}`, `System: ${systemText(device)}`, `Device: ${deviceText(device)}`];
  const body = encodeURIComponent(`\n\n---\n${facts.join('\n')}`);
  return `mailto:${buildSettings.supportAddress}?subject=${encodeURIComponent('Corvelin feedback')}&body=${body}`;
}

export function systemText({ platform, systemName, systemVersion, sdk, build }: DeviceDescription): string {
  const name = [systemName, systemVersion].filter(Boolean).join(' ');
  const details = [platform === 'android' && sdk && `SDK ${sdk}`, build && `Build ${build}`].filter(Boolean);
  return (name && details.length > 0 ? `${name} (${details.join('; ')})` : name) || '?';
}

export function deviceText({ platform, model, manufacturer, identifier }: DeviceDescription): string {
  const name = model || platform || '?';
  if (platform === 'ios' && identifier && !name.includes(identifier)) return `${name} (${identifier})`;
  const isMakerNamed = name.toLowerCase().startsWith(manufacturer.toLowerCase());
  return platform === 'android' && !isMakerNamed ? `${manufacturer} ${name}` : name;
}
