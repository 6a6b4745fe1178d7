import './AppIdentityHeader.css';
import { texts } from '#l10n';

/** The app's icon above its name. */
export function AppIdentityHeader({ icon }: { readonly icon: string }) {
  return (
    <div class="app-identity-header">
      <img class="app-identity-icon" src={icon} alt="" />
      <p class="text-title">{texts.value.appTitle}</p>
    </div>
  );
}
