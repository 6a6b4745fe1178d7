import './ChatColorSwatch.css';
import none from 'icon:ic:outline-block';
import palette from 'icon:ic:outline-palette';
import close from 'icon:ic:round-close';
import { texts } from '#l10n';
import { colorName, Icon, Pressable, usePressAndHold } from '#ui_kit';
import { cardContrastColor, cssColor } from '#ui_kit/theme';

interface ChatColorSwatchProps {
  /** 0xAARRGGBB. Null is the usual colour, undefined one that the user has yet to mix. */
  readonly color: number | null | undefined;
  readonly isSelected: boolean;
  readonly isDeletable?: boolean;
  readonly onHold?: () => void;
  readonly onPress: () => void;
}

/** One of the colours for bubbles and backgrounds. */
export function ChatColorSwatch({ color, isSelected, isDeletable = false, onHold, onPress }: ChatColorSwatchProps) {
  const t = texts.value;
  const press = usePressAndHold(() => onHold?.());
  const style = color ? { '--swatch': cssColor(color), color: cardContrastColor(cssColor(color)) } : {};
  const name = color === null ? t.restoreDefault : color === undefined ? t.customColor : colorName(color);
  return (
    <Pressable
      {...(onHold && press)}
      class="chat-color-swatch"
      aria-label={isDeletable ? t.deleteNamed(name) : name}
      aria-pressed={isSelected}
      data-deletable={isDeletable}
      style={style}
      onPress={onPress}
    >
      {color === null && <Icon icon={none} size={18} />}
      {color === undefined && <Icon icon={palette} size={17} />}
      {isDeletable && <Icon icon={close} size={17} />}
    </Pressable>
  );
}
