import './CheckForUpdatesButton.css';
import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { withHostLogin } from '#features/host_login';
import { allTexts } from '#l10n/later';
import { ActivityIndicator, Button } from '#ui_kit';
import { presentUpdateDecision } from './presentUpdateDecision';
import type { UpdateServices } from './UpdateServices';

export function CheckForUpdatesButton({ services }: { readonly services: UpdateServices }) {
  const t = allTexts.value;
  const result = useSignal<'checking' | 'failed' | 'upToDate' | null>(null);
  const isShown = useRef(true);
  useEffect(() => {
    return () => {
      isShown.current = false;
    };
  }, []);
  const check = async () => {
    if (result.peek() === 'checking') return;
    result.value = 'checking';
    const decision = await withHostLogin(services.navigator, () => services.updates.checkNow()).catch(() => null);
    if (!isShown.current) return;
    result.value = !decision ? 'failed' : decision.action === 'none' ? 'upToDate' : null;
    if (decision) void presentUpdateDecision(services, decision);
  };
  const isChecking = result.value === 'checking';
  const label = isChecking ? t.checking : t.updateCheck;
  return (
    <div class="check-for-updates">
      <Button
        look="plain"
        label={label}
        isDisabled={isChecking}
        trailing={isChecking && <ActivityIndicator />}
        onPress={() => void check()}
      />
      <p role="status">
        {result.value === 'failed' && t.updateCheckFailed}
        {result.value === 'upToDate' && t.updateUpToDate}
      </p>
    </div>
  );
}
