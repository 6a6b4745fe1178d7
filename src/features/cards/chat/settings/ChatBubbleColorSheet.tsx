import './ChatBubbleColorSheet.css';
import { type Signal, useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import type { CardMessageAuthor } from '#features/cards/core';
import { allTexts } from '#l10n/later';
import { hapticImpactIfEnabled, SettingsSection, Sheet, showColorPickerSheet } from '#ui_kit';
import type { ThreadChatPageState } from '../state/ThreadChatPageState';
import type { ChatAppearance } from './ChatAppearance';
import { ChatBubbleColorPreview } from './ChatBubbleColorPreview';
import { ChatBubbleSavedColors } from './ChatBubbleSavedColors';
import { ChatColorSwatch } from './ChatColorSwatch';

const presets = [
  0xffbfe6a6, 0xffbfe3d2, 0xffc5e2f0, 0xfff3dec1, 0xfff3cdd4, 0xffe2d6f0, 0xfff1e9c4, 0xffffffff, 0xffe4e4e4,
];

interface ChatBubbleColorSheetProps {
  readonly chat: ThreadChatPageState;
  readonly appearance: ChatAppearance;
}

/** Lets the user colour the bubbles of both sides, in all conversations. */
export async function showChatBubbleColorSheet({ chat, appearance }: ChatBubbleColorSheetProps): Promise<void> {
  await chat.services.navigator.push(
    (page) => (
      <Sheet title={allTexts.value.bubbleColor} onClose={() => page.close()}>
        <BubbleColors chat={chat} appearance={appearance} />
      </Sheet>
    ),
    'sheet',
  );
}

function BubbleColors({ chat, appearance }: ChatBubbleColorSheetProps) {
  const t = allTexts.value;
  const saved = useMemo(() => new ChatBubbleSavedColors(chat.services.preferences), [chat]);
  /** Colours of the user's own can be deleted; a touch beside them ends that. */
  const isEditing = useSignal(false);
  return (
    <div
      class="chat-bubble-colors"
      onPointerDown={({ target }) => {
        if (!(target as Element).closest('.chat-color-swatch')) isEditing.value = false;
      }}
    >
      <div class="chat-bubble-colors-sample">
        <ChatBubbleColorPreview
          settings={chat.settings.value}
          receiverText={t.sampleChatHiking}
          senderText={t.sampleChatReply}
        />
      </div>
      <SettingsSection title={t.messageSender}>
        <SideColors author="sender" saved={saved} isEditing={isEditing} chat={chat} appearance={appearance} />
      </SettingsSection>
      <SettingsSection title={t.messageReceiver}>
        <SideColors author="receiver" saved={saved} isEditing={isEditing} chat={chat} appearance={appearance} />
      </SettingsSection>
    </div>
  );
}

interface SideColorsProps extends ChatBubbleColorSheetProps {
  readonly author: CardMessageAuthor;
  readonly saved: ChatBubbleSavedColors;
  readonly isEditing: Signal<boolean>;
}

function SideColors({ author, saved, isEditing, chat, appearance }: SideColorsProps) {
  const field = author === 'sender' ? 'senderBubbleColorValue' : 'receiverBubbleColorValue';
  const color = chat.settings.value[field];
  const select = (next: number | null) => {
    isEditing.value = false;
    appearance.changeShared({ [field]: next });
  };
  const isOwn = color !== null && !presets.includes(color) && !saved.colors.includes(color);
  const mix = async () => {
    isEditing.value = false;
    const mixed = await showColorPickerSheet(
      chat.services.navigator,
      color ?? (presets[0] as number),
      allTexts.value.sampleChatReply,
    );
    if (mixed === undefined) return;
    saved.add(mixed);
    select(mixed);
  };
  return (
    <div class="chat-color-swatches">
      <ChatColorSwatch color={null} isSelected={color === null} onPress={() => select(null)} />
      {presets.map((preset) => (
        <ChatColorSwatch key={preset} color={preset} isSelected={color === preset} onPress={() => select(preset)} />
      ))}
      {saved.colors.map((own) => (
        <ChatColorSwatch
          key={own}
          color={own}
          isSelected={color === own}
          isDeletable={isEditing.value}
          onHold={() => {
            if (isEditing.value) return;
            hapticImpactIfEnabled();
            isEditing.value = true;
          }}
          onPress={() => (isEditing.value ? saved.remove(own) : select(own))}
        />
      ))}
      <ChatColorSwatch color={isOwn ? color : undefined} isSelected={isOwn} onPress={() => void mix()} />
    </div>
  );
}
