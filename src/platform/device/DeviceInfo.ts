/** What the system tells about itself; a text is empty where it tells nothing. */
export interface DeviceDescription {
  readonly platform: 'android' | 'ios' | '';
  readonly systemName: string;
  readonly systemVersion: string;
  readonly model: string;
  readonly manufacturer: string;
  /** The maker's own name for the model, like `iPhone15,2`. */
  readonly identifier: string;
  readonly sdk: string;
  readonly build: string;
}

export interface DeviceInfo {
  describe(): Promise<DeviceDescription>;
}

export const unknownDevice: DeviceDescription = {
  platform: '',
  systemName: '',
  systemVersion: '',
  model: '',
  manufacturer: '',
  identifier: '',
  sdk: '',
  build: '',
};
