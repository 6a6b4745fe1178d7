import { allTexts } from '#l10n/later';

export function NoMatchingIcons() {
  return (
    <p class="card-icon-none" role="status">
      {allTexts.value.noMatchingIcons}
    </p>
  );
}
