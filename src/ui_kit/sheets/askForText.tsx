import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { texts } from '#l10n';
import { Button } from '../buttons/Button';
import type { IconShape } from '../marks/Icon';
import type { Navigator, OpenPage } from '../pages/Navigator';
import { TextField } from '../writing/TextField';
import { CardActionSheetFrame } from './CardActionSheetFrame';

interface TextQuestion {
  readonly title: string;
  readonly message?: string;
  readonly icon?: IconShape;
  readonly hint: string;
  readonly value?: string;
  readonly confirmLabel?: string;
  readonly maxLength?: number;
}

/** Asks for one line in a dialog. Gives the trimmed text, never an empty one; undefined when the user cancelled. */
export function askForText(navigator: Navigator, question: TextQuestion): Promise<string | undefined> {
  return navigator.push<string>((page) => <TextDialog question={question} page={page} />, 'dialog');
}

function TextDialog({ question, page }: { readonly question: TextQuestion; readonly page: OpenPage<string> }) {
  const { title, message, icon, hint, confirmLabel = texts.value.commonSave, maxLength = 200 } = question;
  const text = useSignal(question.value ?? '');
  const field = useRef<HTMLInputElement>(null);
  const trimmed = text.value.trim();
  const submit = () => {
    if (trimmed) page.close(trimmed);
  };

  useEffect(() => {
    field.current?.focus();
    field.current?.select();
  }, []);

  const actions = [
    <Button key="cancel" label={texts.value.commonCancel} look="tinted" onPress={() => page.close()} />,
    <Button key="confirm" label={confirmLabel} isDisabled={!trimmed} onPress={submit} />,
  ];
  return (
    <CardActionSheetFrame title={title} message={message} icon={icon} actions={actions}>
      <div class="card-action-sheet-field">
        <TextField
          label={hint}
          value={text.value}
          fieldRef={field}
          maxLength={maxLength}
          onInput={(value) => {
            text.value = value;
          }}
          onSubmit={submit}
        />
      </div>
    </CardActionSheetFrame>
  );
}
