import './ThreadAvatar.css';
import { useSignal } from '@preact/signals';

interface ThreadAvatarProps {
  readonly name: string;
  readonly picture?: string | null;
  /** Any colours of a style sheet. */
  readonly background?: string;
  readonly color?: string;
}

/** The picture of a conversation, or the first character of its name. */
export function ThreadAvatar({ name, picture, background, color }: ThreadAvatarProps) {
  const brokenPicture = useSignal<string | null>(null);
  if (picture && picture !== brokenPicture.value) {
    const showInitial = () => {
      brokenPicture.value = picture;
    };
    return <img class="thread-avatar" src={picture} alt="" onError={showInitial} />;
  }
  return (
    <span
      class="thread-avatar"
      aria-hidden="true"
      style={{ ...(background && { background }), ...(color && { color }) }}
    >
      {firstCharacter(name)}
    </span>
  );
}

function firstCharacter(name: string): string {
  const [first] = new Intl.Segmenter().segment(name.trim());
  return first?.segment ?? '?';
}
