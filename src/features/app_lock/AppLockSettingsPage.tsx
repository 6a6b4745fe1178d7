import './AppLockSettingsPage.css';
import lockIcon from 'icon:f7:lock-shield-fill';
import timer from 'icon:f7:timer';
import key from 'icon:ic:outline-key';
import padlock from 'icon:ic:outline-lock';
import fingerprint from 'icon:ic:round-fingerprint';
import { useEffect } from 'preact/hooks';
import { allTexts } from '#l10n/later';
import { nextTask } from '#platform';
import {
  Button,
  GroupedCard,
  GroupedPageScaffold,
  hapticImpactIfEnabled,
  Icon,
  IconLabelChip,
  type Navigator,
  SettingsNote,
  SettingsRow,
  SettingsSection,
  SettingsToggleRow,
} from '#ui_kit';
import type { AppLockController } from './AppLockController';
import { runBiometricToggle, runEnableToggle, runPasscodeRow } from './appLockFlows';

interface AppLockSettingsPageProps {
  readonly lock: AppLockController;
  readonly navigator: Navigator;
}

export function AppLockSettingsPage({ lock, navigator }: AppLockSettingsPageProps) {
  const t = allTexts.value;
  const { enabled, hasPasscode } = lock;
  useEffect(() => void lock.refreshBiometrics(), [lock]);
  return (
    <GroupedPageScaffold title={t.appLockTitle} onBack={() => navigator.back()}>
      <LockStatus lock={lock} />
      <SettingsSection title={t.privacyAndSecurity}>
        <GroupedCard>
          <SettingsToggleRow
            icon={padlock}
            title={t.enableAppLock}
            subtitle={hasPasscode ? t.appLockVerifyOnLaunchOrForeground : t.appLockSetPasscodeFirst}
            isOn={enabled}
            onChange={(isOn) => void runEnableToggle(navigator, lock, isOn)}
          />
          <SettingsRow
            icon={key}
            title={t.appLockPasscodeLabel}
            subtitle={hasPasscode ? t.appLockPasscodeSet : t.appLockPasscodeNotSet}
            value={hasPasscode ? t.appLockPasscodeChange : t.setUp}
            onPress={() => void runPasscodeRow(navigator, lock)}
          />
          <SettingsToggleRow
            icon={fingerprint}
            title={t.biometricUnlock(t.biometricsLabel)}
            subtitle={lock.hasBiometrics.value ? t.biometricsFirstPasscodeFallback : t.noBiometricsAvailable}
            explanation={t.biometricCheckBeforeEnabling}
            isOn={lock.hasBiometrics.value && lock.biometricEnabled}
            isEnabled={enabled && lock.hasBiometrics.value}
            onChange={(isOn) => void runBiometricToggle(lock, isOn)}
          />
          <GracePeriodChooser lock={lock} />
        </GroupedCard>
      </SettingsSection>
      <SettingsNote text={t.passcodeStoredOnDeviceHint} />
      {enabled && (
        <div data-lower-bar>
          <Button
            isWide
            label={t.appLockLockNow}
            onPress={async () => {
              hapticImpactIfEnabled();
              navigator.closeAll();
              await nextTask(); // Until then the focus goes to the row that led here, and comes back there afterwards.
              lock.lock();
            }}
          />
        </div>
      )}
    </GroupedPageScaffold>
  );
}

function LockStatus({ lock }: { readonly lock: AppLockController }) {
  const t = allTexts.value;
  const howItOpens = lock.canUseBiometrics ? t.appLockMethodFirst(t.biometricsLabel) : t.appLockRequiredOnReturn;
  return (
    <section class="app-lock-status">
      <div class="app-lock-status-symbol">
        <Icon icon={lockIcon} size={34} />
      </div>
      <h2 class="text-title-large">{lock.enabled ? t.appLockIsOn : t.appLockProtectNotes}</h2>
      <p class="text-body text-secondary">{lock.enabled ? howItOpens : t.appLockEnableHint}</p>
    </section>
  );
}

function GracePeriodChooser({ lock }: { readonly lock: AppLockController }) {
  const t = allTexts.value;
  const { enabled, gracePeriodSeconds: chosen } = lock;
  const choices = [
    [0, t.appLockGraceImmediately],
    [30, t.appLockGrace30Seconds],
    [60, t.oneMinute],
    [120, t.appLockDelayTwoMinutes],
    [300, t.appLockDelayFiveMinutes],
  ] as const;
  return (
    <div>
      <SettingsRow icon={timer} title={t.appLockRequireAfterLeaving} subtitle={graceText(chosen)} isEnabled={enabled} />
      <fieldset class="app-lock-grace-choices" aria-label={t.appLockRequireAfterLeaving}>
        {choices.map(([seconds, label]) => (
          <IconLabelChip
            key={seconds}
            label={label}
            isEnabled={enabled}
            isSelected={seconds === chosen}
            onPress={() => lock.setGracePeriodSeconds(seconds)}
          />
        ))}
      </fieldset>
    </div>
  );
}

function graceText(seconds: number): string {
  const t = allTexts.value;
  if (seconds === 0) return t.appLockVerifyEveryTime;
  return seconds < 60 ? t.appLockSkipWithinSeconds(seconds) : t.appLockSkipWithinMinutes(Math.floor(seconds / 60));
}
