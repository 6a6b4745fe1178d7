import { texts } from '#l10n';
import { Button } from '../buttons/Button';
import type { IconShape } from '../marks/Icon';
import type { Navigator } from '../pages/Navigator';
import { CardActionSheetFrame } from './CardActionSheetFrame';

interface Question<Answer> {
  readonly title: string;
  readonly message?: string;
  readonly icon?: IconShape;
  /** The last one is what most people want; it stands out. */
  readonly choices: readonly { readonly answer: Answer; readonly label: string; readonly isDestructive?: boolean }[];
}

/**
 * Asks in a dialog. Undefined when the user cancelled. Other phones go on meanwhile: the answer is for what the question
 * named, and only as far as that is still so.
 */
export function askChoice<Answer>(navigator: Navigator, question: Question<Answer>): Promise<Answer | undefined> {
  const { title, message, icon, choices } = question;
  const last = choices.at(-1);
  return navigator.push<Answer>((page) => {
    const cancel = <Button key="cancel" label={texts.value.commonCancel} look="tinted" onPress={() => page.close()} />;
    const buttons = choices.map((choice) => (
      <Button
        key={choice.label}
        label={choice.label}
        look={choice === last ? 'filled' : 'tinted'}
        isDestructive={choice.isDestructive ?? false}
        onPress={() => page.close(choice.answer)}
      />
    ));
    return (
      <CardActionSheetFrame
        title={title}
        message={message}
        icon={icon}
        isDestructive={last?.isDestructive ?? false}
        actions={buttons.length > 1 ? [...buttons.reverse(), cancel] : [cancel, ...buttons]}
      />
    );
  }, 'dialog');
}
