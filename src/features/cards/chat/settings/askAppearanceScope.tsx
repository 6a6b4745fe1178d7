import { allTexts } from '#l10n/later';
import { Button, GroupedCard, type Navigator, SettingsRow, SettingsSection, Sheet } from '#ui_kit';
import type { ChatAppearanceScope } from './ChatAppearance';

/** Asks where a change of the look applies; undefined when the user thought better of it. */
export function askAppearanceScope(navigator: Navigator, subject: string): Promise<ChatAppearanceScope | undefined> {
  return navigator.push<ChatAppearanceScope>((page) => {
    const t = allTexts.value;
    return (
      <Sheet title={t.whereShouldThisApply} onClose={() => page.close()}>
        <SettingsSection title={subject}>
          <GroupedCard>
            <SettingsRow
              title={t.justThisConversation}
              subtitle={t.affectsOnlyThisConversation}
              hasChevron={false}
              onPress={() => page.close('currentConversation')}
            />
            <SettingsRow
              title={t.setAsDefault}
              subtitle={t.usedByUncustomizedConversations}
              hasChevron={false}
              onPress={() => page.close('global')}
            />
          </GroupedCard>
        </SettingsSection>
        <Button label={t.commonCancel} look="plain" isWide onPress={() => page.close()} />
      </Sheet>
    );
  }, 'sheet');
}
