import './FontCard.css';
import remove from 'icon:f7:trash';
import { formatFileSize } from '#l10n';
import { allTexts } from '#l10n/later';
import { confirmDestructiveAction, IconButton, Pressable, showTransientMessage } from '#ui_kit';
import type { AppFontFamily } from './AppFontFamily';
import { fontName } from './fontName';
import type { SettingsServices } from './SettingsServices';

interface FontCardProps {
  readonly font: AppFontFamily;
  readonly services: SettingsServices;
}

/** A font that is on this device. */
export function FontCard({ font, services: { fonts, navigator } }: FontCardProps) {
  const t = allTexts.value;
  const name = fontName(font);
  const size = fonts.sizeOf(font);
  const isSelected = font.id === fonts.current.id;
  const select = () => {
    if (isSelected) return;
    fonts.select(font);
    showTransientMessage(allTexts.value.switchedToFont(name));
  };
  const askAndRemove = async () => {
    const question = { title: t.deleteNamed(name), confirmLabel: t.commonDelete };
    if (await confirmDestructiveAction(navigator, question)) await fonts.remove(font);
  };
  return (
    <div class="font-card" data-selected={isSelected} style={{ fontFamily: font.family ?? 'system-ui' }}>
      <Pressable aria-pressed={isSelected} class="font-card-choice" onPress={select}>
        <span class="font-card-name">{name}</span>
        <span class="font-card-details">
          {size === null ? t.fontDeviceFontDescription : <bdi>{formatFileSize(size)}</bdi>}
        </span>
        <span class="font-card-sample">{t.fontSample}</span>
      </Pressable>
      {font.family && (
        <IconButton icon={remove} iconSize={19} label={t.deleteNamed(name)} onPress={() => void askAndRemove()} />
      )}
    </div>
  );
}
