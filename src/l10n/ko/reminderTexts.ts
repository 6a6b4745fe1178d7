import type { Texts } from '#l10n';
import { pluralIn } from '#l10n/plural';

const plural = pluralIn('ko');

export const reminderTexts: Partial<Texts> = {
  reminderSavedButAppReminderFailed: (time) => `저장된 알림 시간: ${time}이지만 앱 알림 쓰기에 실패했습니다.`,
  durationMonthsShort: (count) => `${count}개월`,
  durationWeeksShort: (count) => `${count}주`,
  durationDaysShort: (count) => `${count}일`,
  durationHoursShort: (count) => `${count}시간`,
  durationMinutesShort: (count) => `${count}분`,
  reminderPresetsRemindIn: (duration) => `${duration} 후 알림`,
  reminderCount: (count) => plural(count, { zero: '알림 0개', one: '알림 1개', other: `${count} 알림` }),
  overdueTodoReminderCount: (count) => `할 일 알림 ${count}개가 기한을 지났습니다`,
};
