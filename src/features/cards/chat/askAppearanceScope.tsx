import { texts } from '#l10n';
import { GroupedCard, type Navigator, SettingsRow, Sheet } from '#ui_kit';
import type { ChatAppearanceScope } from './ChatAppearance';

/** Asks where a change of the look applies; undefined when the user thought better of it. */
export function askAppearanceScope(navigator: Navigator): Promise<ChatAppearanceScope | undefined> {
  return navigator.push<ChatAppearanceScope>((page) => {
    const t = texts.value;
    return (
      <Sheet title={t.whereShouldThisApply} onClose={() => page.close()}>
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
      </Sheet>
    );
  }, 'sheet');
}
