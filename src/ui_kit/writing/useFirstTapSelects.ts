import type { TargetedEvent } from 'preact';
import { useRef } from 'preact/hooks';

type Field = HTMLInputElement | HTMLTextAreaElement;

/** For a text that most often is replaced as a whole: the first tap into its field selects all. */
export function useFirstTapSelects<F extends Field>(isOn: boolean) {
  const isFirst = useRef(false);
  return {
    onPointerDown: ({ currentTarget }: TargetedEvent<F>) => {
      isFirst.current = currentTarget !== document.activeElement;
    },
    onClick: ({ currentTarget }: TargetedEvent<F>) => {
      if (isFirst.current && isOn) currentTarget.select();
    },
  };
}
