import './TextField.css';
import type { Ref } from 'preact';

interface TextFieldProps {
  readonly label: string;
  readonly value: string;
  readonly error?: string | null;
  readonly maxLength?: number;
  readonly type?: 'text' | 'password' | 'url' | 'email';
  readonly inputMode?: 'text' | 'numeric' | 'decimal' | 'search';
  readonly autocomplete?: string;
  readonly isDisabled?: boolean;
  readonly fieldRef?: Ref<HTMLInputElement>;
  readonly onInput: (text: string) => void;
  /** The keyboard's "done" or Enter. */
  readonly onSubmit?: () => void;
  readonly onBlur?: () => void;
}

/** One line of text on a filled ground; the label is also its hint while it is empty. */
export function TextField(props: TextFieldProps) {
  const { label, value, error, type = 'text', onInput, onSubmit, onBlur } = props;
  return (
    <div class="text-field" data-invalid={!!error}>
      <input
        ref={props.fieldRef ?? null}
        class="text-field-input"
        type={type as 'text'} // The declared attributes know only fields of one fixed type.
        inputMode={props.inputMode ?? 'text'}
        autocomplete={props.autocomplete ?? 'off'}
        enterkeyhint="done"
        maxLength={props.maxLength ?? 10_000}
        disabled={props.isDisabled ?? false}
        placeholder={label}
        aria-label={label}
        aria-invalid={!!error}
        value={value}
        onInput={(event) => onInput(event.currentTarget.value)}
        onBlur={onBlur}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && !event.isComposing) onSubmit?.();
        }}
      />
      {error && (
        <span class="text-field-error" role="alert">
          {error}
        </span>
      )}
    </div>
  );
}
