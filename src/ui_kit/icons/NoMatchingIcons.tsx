import { texts } from '#l10n';

export function NoMatchingIcons() {
  return (
    <p class="card-icon-none" role="status">
      {texts.value.noMatchingIcons}
    </p>
  );
}
