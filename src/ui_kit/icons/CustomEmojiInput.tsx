import close from 'icon:ic:round-close';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { Button, hapticImpactIfEnabled, Icon, Pressable, TextField, usePressAndHold } from '#ui_kit';
import type { CustomEmojis } from './CustomEmojis';
import { emojiIconKey } from './cardIconKeys';
import { firstEmojiCluster } from './firstEmojiCluster';

interface CustomEmojiInputProps {
  readonly customEmojis: CustomEmojis | undefined;
  readonly selected: string;
  readonly onSelect: (iconKey: string) => void;
}

/** Takes any emoji that the keyboard knows; of a pasted text the first one counts. Those taken before stand below. */
export function CustomEmojiInput({ customEmojis, selected, onSelect }: CustomEmojiInputProps) {
  const text = useSignal('');
  const isEditing = useSignal(false);
  const emoji = firstEmojiCluster(text.value);
  const submit = () => {
    if (!emoji) return;
    customEmojis?.add(emoji);
    onSelect(emojiIconKey(emoji));
  };
  const press = usePressAndHold(() => {
    hapticImpactIfEnabled();
    isEditing.value = !isEditing.value;
  });
  const remove = (own: string) => {
    customEmojis?.remove(own);
    if (emojiIconKey(own) === selected) onSelect('auto');
  };
  return (
    <div class="custom-emoji">
      <p class="custom-emoji-preview">{emoji || '🙂'}</p>
      <TextField
        label={allTexts.value.emojiInputHint}
        value={text.value}
        onInput={(typed) => {
          text.value = typed;
        }}
        onSubmit={submit}
      />
      <Button label={allTexts.value.commonDone} isWide isDisabled={!emoji} onPress={submit} />
      {customEmojis && customEmojis.emojis.length > 0 && (
        <section {...press} class="emoji-grid" aria-label={allTexts.value.emojiCustomTitle}>
          {customEmojis.emojis.map((own) => (
            <Pressable
              key={own}
              class="emoji-option"
              aria-label={isEditing.value ? allTexts.value.deleteNamed(own) : own}
              aria-pressed={emojiIconKey(own) === selected}
              onPress={() => (isEditing.value ? remove(own) : onSelect(emojiIconKey(own)))}
            >
              {own}
              {isEditing.value && (
                <span class="custom-emoji-delete">
                  <Icon icon={close} size={12} />
                </span>
              )}
            </Pressable>
          ))}
        </section>
      )}
    </div>
  );
}
