/** What the system tells about itself; a text is empty where it tells nothing. */
export interface DeviceDescription {
  readonly platform: 'android' | 'ios' | '';
  readonly systemName: string;
  readonly systemVersion: string;
  readonly model: string;
}

export interface DeviceInfo {
  describe(): Promise<DeviceDescription>;
}
