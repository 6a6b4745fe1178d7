import { useSignal } from '@preact/signals';
import { texts } from '#l10n';
import { Button, TextField } from '#ui_kit';
import { emojiIconKey } from './cardIconKeys';
import { firstEmojiCluster } from './firstEmojiCluster';

/** Takes any emoji that the keyboard knows; of a pasted text the first one counts. */
export function CustomEmojiInput({ onSelect }: { readonly onSelect: (iconKey: string) => void }) {
  const text = useSignal('');
  const emoji = firstEmojiCluster(text.value);
  const submit = () => {
    if (emoji) onSelect(emojiIconKey(emoji));
  };
  return (
    <div class="custom-emoji">
      <p class="custom-emoji-preview">{emoji || '🙂'}</p>
      <TextField
        label={texts.value.emojiInputHint}
        value={text.value}
        onInput={(typed) => {
          text.value = typed;
        }}
        onSubmit={submit}
      />
      <Button label={texts.value.commonDone} isWide isDisabled={!emoji} onPress={submit} />
    </div>
  );
}
