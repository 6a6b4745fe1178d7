import './GroupedPageHeader.css';
import chevron from 'icon:f7:chevron-left';
import type { ComponentChildren } from 'preact';
import { texts } from '#l10n';
import { IconButton } from '../buttons/IconButton';

interface GroupedPageHeaderProps {
  readonly title: string;
  /** Usually `navigator.back()`, so that an open editor can ask first. */
  readonly onBack: () => void;
  readonly action?: ComponentChildren;
}

export function GroupedPageHeader({ title, onBack, action }: GroupedPageHeaderProps) {
  return (
    <header class="grouped-page-header">
      <IconButton icon={chevron} iconSize={24} isMirrored label={texts.value.back} onPress={onBack} />
      <h1 class="grouped-page-header-title text-title">{title}</h1>
      <div class="grouped-page-header-action">{action}</div>
    </header>
  );
}
