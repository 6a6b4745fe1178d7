import './SettingsSection.css';
import { useSignal } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { GroupedExpandableNote } from './GroupedExpandableNote';
import { GroupedInfoButton } from './GroupedInfoButton';

interface SettingsSectionProps {
  readonly title: string;
  /** Unfolds under the title when the user asks for it. */
  readonly explanation?: string;
  readonly children: ComponentChildren;
}

/** A caption with what it stands for below it, usually a `GroupedCard`. */
export function SettingsSection({ title, explanation, children }: SettingsSectionProps) {
  const isExplained = useSignal(false);
  return (
    <section class="settings-section" aria-label={title}>
      <div class="settings-section-header">
        <h2 class="settings-section-title">{title}</h2>
        {explanation && (
          <GroupedInfoButton
            subject={title}
            isActive={isExplained.value}
            onPress={() => {
              isExplained.value = !isExplained.value;
            }}
          />
        )}
      </div>
      {explanation && <GroupedExpandableNote text={explanation} isExpanded={isExplained.value} />}
      {children}
    </section>
  );
}
