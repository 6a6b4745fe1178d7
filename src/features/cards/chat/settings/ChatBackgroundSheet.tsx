import './ChatBackgroundSheet.css';
import photo from 'icon:ic:outline-add-photo-alternate';
import { useSignal } from '@preact/signals';
import { builtinBackgroundIdOf, CardPageBackground, IllustrationStrip } from '#features/cards/appearance';
import { pickPicture } from '#features/cards/attachments';
import { allTexts } from '#l10n/later';
import { Button, SegmentedTabs, SettingsSection, Sheet } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import type { ChatAppearance, ChatAppearanceScope } from './ChatAppearance';
import { ChatBubbleColorPreview } from './ChatBubbleColorPreview';
import { ChatColorSwatch } from './ChatColorSwatch';

const presets = [0xfff7e8e8, 0xffe6f0fa, 0xffe8f5e9, 0xfffff3e0, 0xfff3e5f5];

interface ChatBackgroundSheetProps {
  readonly chat: ThreadChatPageState;
  readonly appearance: ChatAppearance;
}

/** Lets the user choose what lies behind this conversation, or behind all that have nothing of their own. */
export async function showChatBackgroundSheet({ chat, appearance }: ChatBackgroundSheetProps): Promise<void> {
  await chat.services.navigator.push(
    (page) => (
      <Sheet title={allTexts.value.chatBackground} onClose={() => page.close()}>
        <ChatBackgroundChoices chat={chat} appearance={appearance} />
      </Sheet>
    ),
    'sheet',
  );
}

function ChatBackgroundChoices({ chat, appearance }: ChatBackgroundSheetProps) {
  const t = allTexts.value;
  const { files, pickFile } = chat.services;
  const scope = useSignal<ChatAppearanceScope>('currentConversation');
  const { chatBackgroundColorValue: color, chatBackgroundImagePath: path } = appearance.backgroundOf(scope.value);
  const set = (background: Parameters<ChatAppearance['setBackground']>[1]) => {
    void appearance.setBackground(scope.value, background);
  };
  const addPicture = async () => {
    const picture = await pickPicture(pickFile);
    if (!picture) return;
    await chat.run(async () => {
      set({ chatBackgroundImagePath: await appearance.addPicture(picture), chatBackgroundColorValue: null });
    });
  };
  return (
    <div class="chat-background-sheet">
      <SegmentedTabs
        label={t.whereShouldThisApply}
        tabs={[
          { value: 'currentConversation', label: t.justThisConversation },
          { value: 'global', label: t.setAsDefault },
        ]}
        selected={scope.value}
        onSelect={(next: ChatAppearanceScope) => {
          scope.value = next;
        }}
      />
      <div class="chat-background-sample">
        <CardPageBackground reference={path} colorValue={color} files={files} />
        <ChatBubbleColorPreview
          settings={chat.settings.value}
          receiverText={t.keepOriginalBackground}
          senderText={t.customizeOnlyWhenNeeded}
        />
      </div>
      <div class="chat-color-swatches">
        <ChatColorSwatch
          color={null}
          isSelected={color === null}
          onPress={() => set({ chatBackgroundColorValue: null })}
        />
        {presets.map((preset) => (
          <ChatColorSwatch
            key={preset}
            color={preset}
            isSelected={path === null && color === preset}
            onPress={() => set({ chatBackgroundColorValue: preset, chatBackgroundImagePath: null })}
          />
        ))}
      </div>
      <SettingsSection title={t.chatBackgroundIllustration}>
        <IllustrationStrip
          selectedId={path === null ? null : (builtinBackgroundIdOf(path) ?? undefined)}
          onSelect={(id) =>
            set(
              id === null
                ? { chatBackgroundImagePath: null }
                : { chatBackgroundImagePath: `builtin:chat_background:${id}`, chatBackgroundColorValue: null },
            )
          }
        />
      </SettingsSection>
      <div class="chat-background-actions">
        <Button look="tinted" label={t.restoreDefault} onPress={() => void appearance.restoreBackground(scope.value)} />
        <Button icon={photo} label={t.uploadImage} onPress={() => void addPicture()} />
      </div>
    </div>
  );
}
