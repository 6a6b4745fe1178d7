import { momentHereFrom, zoneHere } from '../time/timeZones';
import { KeptReminders, type RungTimes } from './KeptReminders';
import { notificationId } from './notificationId';

/** After a journey: reminders keep their times by the clock on the wall. The open app gives them the same ids. */
export function keptHere(kept: KeptReminders, rung: RungTimes): KeptReminders {
  const zone = zoneHere();
  if (!kept.zone || kept.zone === zone) return kept;
  const momentHere = momentHereFrom(kept.zone);
  const moments = new Set<number>();
  const notifications = kept.notifications.map((notification) => {
    const times = KeptReminders.timesOf(notification).flatMap(([tag, at]) => (tag in rung ? [] : [momentHere(at)]));
    for (const at of times) moments.add(at);
    const ids = times.map((at) => `${notificationId(notification.payload, at, new Set())}@${at}`);
    return { ...notification, times: ids.join() };
  });
  const coming = [...moments].filter((at) => at > Date.now()).sort((a, b) => a - b);
  const badge = { ...kept.badge, risesAt: kept.badge.risesAt.map(momentHere) };
  return { ...kept, zone, notifications, moments: coming.join(), badge };
}
