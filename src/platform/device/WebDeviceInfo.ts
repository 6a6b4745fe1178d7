import { type DeviceDescription, type DeviceInfo, unknownDevice } from './DeviceInfo';

/** Not in the type library; only some browsers have it. */
interface UserAgentData {
  getHighEntropyValues(
    hints: readonly string[],
  ): Promise<{ platform?: string; platformVersion?: string; model?: string }>;
}

const apple = /\((iPhone|iPad|iPod)[^)]*? OS ([\d_]+)/;
const android = /Android ([\d.]+)/;

export class WebDeviceInfo implements DeviceInfo {
  async describe(): Promise<DeviceDescription> {
    const { userAgent, userAgentData } = navigator as Navigator & { readonly userAgentData?: UserAgentData };
    const told = await userAgentData?.getHighEntropyValues(['platformVersion', 'model']).catch(() => null);
    if (told) {
      const { platform: systemName = '', platformVersion: systemVersion = '', model = '' } = told;
      return {
        ...unknownDevice,
        platform: systemName === 'Android' ? 'android' : '',
        systemName,
        systemVersion,
        model,
      };
    }
    const [, model = '', version = ''] = apple.exec(userAgent) ?? [];
    if (model)
      return {
        ...unknownDevice,
        platform: 'ios',
        systemName: 'iOS',
        systemVersion: version.replaceAll('_', '.'),
        model,
      };
    const [, systemVersion] = android.exec(userAgent) ?? [];
    if (systemVersion) return { ...unknownDevice, platform: 'android', systemName: 'Android', systemVersion };
    return unknownDevice;
  }
}
