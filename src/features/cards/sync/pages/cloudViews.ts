export { ICloudStatusBanner, iCloudStatusBannerKind } from './ICloudStatusBanner';
export { ICloudTroubleshootingSection } from './ICloudTroubleshootingSection';
export { ICloudUpgradeNotice } from './ICloudUpgradeNotice';
