import './FontPage.css';
import remove from 'icon:f7:trash';
import importIcon from 'icon:ic:outline-file-upload';
import { useSignal } from '@preact/signals';
import { useEffect } from 'preact/hooks';
import { formatFileSize, texts } from '#l10n';
import {
  ActivityIndicator,
  confirmDestructiveAction,
  GroupedCard,
  GroupedPageScaffold,
  IconButton,
  Pressable,
  SettingsRow,
  SettingsSection,
  showTransientMessage,
} from '#ui_kit';
import { AppFontFamily } from './AppFontFamily';
import { fontName } from './fontName';
import type { SettingsServices } from './SettingsServices';

/** The font of the app: the device's own, or one that the user brings. */
export function FontPage({ services }: { readonly services: SettingsServices }) {
  const t = texts.value;
  const { fonts, navigator } = services;
  useEffect(() => void fonts.loadAll(), [fonts]);
  return (
    <GroupedPageScaffold title={t.fonts} onBack={() => navigator.back()}>
      <ImportRow services={services} />
      <SettingsSection title={t.fontSystem}>
        <FontCard font={AppFontFamily.system} services={services} />
      </SettingsSection>
      {fonts.imported.length > 0 && (
        <SettingsSection title={t.customFont}>
          <div class="font-page-cards">
            {fonts.imported.map((font) => (
              <FontCard key={font.id} font={font} services={services} />
            ))}
          </div>
        </SettingsSection>
      )}
    </GroupedPageScaffold>
  );
}

function ImportRow({ services: { fonts, pickFile } }: { readonly services: SettingsServices }) {
  const t = texts.value;
  const isBusy = useSignal(false);
  const importFont = async () => {
    const [file] = await pickFile.pick({ accept: '.ttf,.otf,.ttc,.zip' });
    if (!file) return;
    isBusy.value = true;
    try {
      const font = await fonts.importFont(file);
      showTransientMessage(texts.value.switchedToFont(fontName(font)));
    } catch {
      showTransientMessage(texts.value.fontImportFailed);
    } finally {
      isBusy.value = false;
    }
  };
  return (
    <GroupedCard>
      <SettingsRow
        icon={importIcon}
        title={t.fontImportFile}
        subtitle={t.fontImportSupportedTypes}
        isEnabled={!isBusy.value}
        trailing={isBusy.value && <ActivityIndicator />}
        onPress={() => void importFont()}
      />
    </GroupedCard>
  );
}

interface FontCardProps {
  readonly font: AppFontFamily;
  readonly services: SettingsServices;
}

function FontCard({ font, services: { fonts, navigator } }: FontCardProps) {
  const t = texts.value;
  const name = fontName(font);
  const size = fonts.sizeOf(font);
  const isSelected = font.id === fonts.current.id;
  const select = () => {
    if (isSelected) return;
    fonts.select(font);
    showTransientMessage(texts.value.switchedToFont(name));
  };
  const askAndRemove = async () => {
    const question = { title: `${t.commonDelete}: ${name}`, confirmLabel: t.commonDelete };
    if (await confirmDestructiveAction(navigator, question)) await fonts.remove(font);
  };
  return (
    <div class="font-card" data-selected={isSelected} style={{ fontFamily: font.family ?? 'system-ui' }}>
      <Pressable aria-pressed={isSelected} class="font-card-choice" onPress={select}>
        <span class="font-card-name">{name}</span>
        <span class="font-card-details">{size === null ? t.fontDeviceFontDescription : formatFileSize(size)}</span>
        <span class="font-card-sample">{t.fontSample}</span>
      </Pressable>
      {font.family && (
        <IconButton icon={remove} label={`${t.commonDelete}: ${name}`} onPress={() => void askAndRemove()} />
      )}
    </div>
  );
}
