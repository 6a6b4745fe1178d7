/** Set until the user has read that other devices need the latest app to go on sharing notes through the cloud. */
export const upgradeNoticeKey = 'cards_webdav_sync_icloud_drive_cloudkit_upgrade_notice_pending_v1';
