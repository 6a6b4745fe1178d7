import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { texts } from '#l10n';
import { allTexts } from '#l10n/later';
import type { Login } from '#platform';
import { Button } from '../buttons/Button';
import type { Navigator, OpenPage } from '../pages/Navigator';
import { TextField } from '../writing/TextField';
import { CardActionSheetFrame } from './CardActionSheetFrame';

interface LoginQuestion {
  readonly title: string;
  readonly message: string;
  /** A name that is known already. */
  readonly user?: string;
  /** Tries what was typed. Gives what is wrong with it, in the user's words; null closes the question. */
  readonly connect: (login: Login) => Promise<string | null>;
}

/** Asks for name and password in a dialog, until they are right. False when the user cancelled. */
export async function askForLogin(navigator: Navigator, question: LoginQuestion): Promise<boolean> {
  return (await navigator.push<true>((page) => <LoginDialog question={question} page={page} />, 'dialog')) ?? false;
}

function LoginDialog({ question, page }: { readonly question: LoginQuestion; readonly page: OpenPage<true> }) {
  const t = allTexts.value;
  const user = useSignal(question.user ?? '');
  const password = useSignal('');
  const error = useSignal<string | null>(null);
  const isBusy = useSignal(false);
  const empty = useRef<HTMLInputElement>(null);
  const isComplete = user.value.trim() !== '' && password.value !== '';

  useEffect(() => empty.current?.focus(), []);

  const connect = async () => {
    if (!isComplete || isBusy.value) return;
    isBusy.value = true;
    error.value = await question.connect({ user: user.value.trim(), password: password.value });
    isBusy.value = false;
    if (!error.value) page.close(true);
  };

  const fields = [
    { label: t.username, text: user, type: 'text', autocomplete: 'username', fieldRef: question.user ? null : empty },
    {
      label: t.password,
      text: password,
      type: 'password',
      autocomplete: 'current-password',
      fieldRef: question.user ? empty : null,
      error: error.value,
    },
  ] as const;
  const actions = [
    <Button key="cancel" label={texts.value.commonCancel} look="tinted" onPress={() => page.close()} />,
    <Button key="connect" label={t.calendarConnect} isDisabled={!isComplete || isBusy.value} onPress={connect} />,
  ];
  return (
    <CardActionSheetFrame title={question.title} message={question.message} actions={actions}>
      {fields.map(({ text, ...field }) => (
        <div key={field.label} class="card-action-sheet-field">
          <TextField
            {...field}
            isVerbatim
            value={text.value}
            onInput={(typed) => {
              text.value = typed;
              error.value = null;
            }}
            onSubmit={connect}
          />
        </div>
      ))}
    </CardActionSheetFrame>
  );
}
