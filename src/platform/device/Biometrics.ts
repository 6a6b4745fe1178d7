/** The device's own check of its owner: by finger, by face, or by whatever else it has. */
export interface Biometrics {
  isAvailable(): Promise<boolean>;
  /** Checks the owner and gives the name under which the device will do so again; it is no secret. Null when refused. */
  enrol(appName: string): Promise<string | null>;
  /** False when it was not the owner, was turned down or took too long: devices do not tell these apart. */
  verify(name: string, signal: AbortSignal): Promise<boolean>;
}
