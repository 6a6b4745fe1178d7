import { buildSettings, HttpFailure, type HttpTransport, type Preferences } from '#platform';
import { type AppAnnouncement, compareAppVersions, parseAnnouncement } from './AppAnnouncement';

const patienceMillis = 5000;
const cachedFile = 'version_check.cached_policy';
const dismissedVersion = 'version_check.dismissed_latest';

export interface AppUpdateDecision extends AppAnnouncement {
  readonly action: 'none' | 'recommend' | 'force';
}

/** Asks the makers' site which version is current, and which is the oldest that may still be used. */
export class AppUpdateChecker {
  constructor(
    private readonly http: HttpTransport,
    private readonly preferences: Preferences,
    private readonly installed = buildSettings.version,
  ) {}

  /** Knows the last answer while there is no network, and recommends each version once. Null when nothing is known. */
  async checkAtLaunch(): Promise<AppUpdateDecision | null> {
    const cached = this.preferences.getText(cachedFile);
    const newest = await this.fetchAnnouncement().catch(() => null);
    const decision = this.decide(newest ?? (cached ? parseAnnouncement(cached) : null));
    return decision?.action === 'recommend' && this.isDismissed(decision) ? { ...decision, action: 'none' } : decision;
  }

  /** When the user wants to know. Null when the check failed; rejects when the host asks for its login first. */
  async checkNow(): Promise<AppUpdateDecision | null> {
    return this.decide(await this.fetchAnnouncement());
  }

  isDismissed({ latest }: AppUpdateDecision): boolean {
    return this.preferences.getText(dismissedVersion) === latest;
  }

  /** The user has seen the recommendation, whatever the answer was. */
  dismiss({ latest }: AppUpdateDecision): void {
    this.preferences.setText(dismissedVersion, latest);
  }

  private async fetchAnnouncement(): Promise<AppAnnouncement | null> {
    try {
      const url = `${buildSettings.webSite}/corvelin/app-version.json`;
      const signal = AbortSignal.timeout(patienceMillis);
      const reply = await this.http.send({ method: 'GET', url, purpose: 'linkPreview', signal });
      const file = reply.status === 200 ? await reply.text() : '';
      const announcement = parseAnnouncement(file);
      if (announcement) this.preferences.setText(cachedFile, file);
      return announcement;
    } catch (error) {
      if (error instanceof HttpFailure && error.kind === 'hostLogin') throw error;
      return null; // No network, or no such site.
    }
  }

  private decide(announcement: AppAnnouncement | null): AppUpdateDecision | null {
    if (!announcement) return null;
    const isTooOld = compareAppVersions(this.installed, announcement.minSupported) < 0;
    const isCurrent = compareAppVersions(this.installed, announcement.latest) >= 0;
    return { ...announcement, action: isTooOld ? 'force' : isCurrent ? 'none' : 'recommend' };
  }
}
