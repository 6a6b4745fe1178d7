import lively from 'icon:f7:bolt-circle';
import clear from 'icon:f7:circle';
import contrast from 'icon:f7:circle-grid-hex';
import floating from 'icon:f7:hand-draw';
import calm from 'icon:f7:pause-circle';
import standardMotion from 'icon:f7:play-circle';
import plus from 'icon:f7:plus-circle';
import transitions from 'icon:f7:rectangle-stack';
import glassIcon from 'icon:f7:sparkles';
import topRight from 'icon:f7:square-arrow-up';
import haptics from 'icon:f7:waveform';
import alarm from 'icon:ic:outline-alarm';
import widgets from 'icon:ic:outline-widgets';
import textFields from 'icon:ic:round-text-fields';
import { CardReminderPresetsPage } from '#features/cards/reminders';
import { WidgetGalleryPage } from '#features/home_widgets/gallery';
import { allTexts } from '#l10n/later';
import {
  GroupedCard,
  GroupedPageScaffold,
  hasHaptics,
  SettingsChoiceRow,
  SettingsRow,
  SettingsToggleRow,
  Unfolding,
} from '#ui_kit';
import type { CardsAddButtonPosition } from './AddButtonSettings';
import { AddButtonSizeSetting } from './AddButtonSizeSetting';
import { FontPage } from './FontPage';
import { fontName } from './fontName';
import type { GlassSettings, LiquidGlassMotionLevel, LiquidGlassVisualStyle } from './GlassSettings';
import type { SettingsServices } from './SettingsServices';

/** How the app answers a touch, and where its add button is. */
export function DisplayPage({ services }: { readonly services: SettingsServices }) {
  const t = allTexts.value;
  const { interaction, addButton, glass, navigator } = services;
  const isFloating = addButton.position === 'floatingDraggable';
  return (
    <GroupedPageScaffold title={t.displayAndBehavior} onBack={() => navigator.back()}>
      <GroupedCard>
        {hasHaptics() && (
          <SettingsToggleRow
            icon={haptics}
            title={t.settingsHaptics}
            isOn={interaction.hapticsEnabled}
            onChange={(isOn) => interaction.setHapticsEnabled(isOn)}
          />
        )}
        <SettingsToggleRow
          icon={transitions}
          title={t.settingsSwitchAnimations}
          explanation={t.settingsSwitchAnimationsDescription}
          isOn={interaction.navTransitionsEnabled}
          onChange={(isOn) => interaction.setNavTransitionsEnabled(isOn)}
        />
      </GroupedCard>
      <GroupedCard>
        <SettingsRow
          icon={alarm}
          title={t.settingsQuickReminderPresets}
          onPress={() => void navigator.push(() => <CardReminderPresetsPage services={services} />)}
        />
        <SettingsRow
          icon={textFields}
          title={t.fonts}
          subtitle={fontName(services.fonts.current)}
          onPress={() => void navigator.push(() => <FontPage services={services} />)}
        />
      </GroupedCard>
      <GroupedCard>
        <SettingsChoiceRow<CardsAddButtonPosition>
          icon={plus}
          title={t.addButtonPosition}
          explanation={isFloating ? t.addButtonFloatingDescription : t.addButtonTopRightDescription}
          choices={[
            { value: 'appBarTopRight', label: t.addButtonTopRight, icon: topRight },
            { value: 'floatingDraggable', label: t.addButtonFloating, icon: floating },
          ]}
          selected={addButton.position}
          onSelect={(position) => addButton.setAddButtonPosition(position)}
        />
        {isFloating && <AddButtonSizeSetting addButton={addButton} />}
      </GroupedCard>
      {hasGlass() && <GlassLook glass={glass} />}
      <GroupedCard>
        <SettingsRow
          icon={widgets}
          title={t.widgetsHomeScreenTitle}
          onPress={() => void navigator.push(() => <WidgetGalleryPage services={services} />)}
        />
      </GroupedCard>
    </GroupedPageScaffold>
  );
}

/** Older iPhones know it by its former name alone. */
function hasGlass(): boolean {
  return ['backdrop-filter', '-webkit-backdrop-filter'].some((name) => CSS.supports(name, 'blur(1px)'));
}

function GlassLook({ glass }: { readonly glass: GlassSettings }) {
  const t = allTexts.value;
  const styleTexts = {
    clear: t.glassClearDescription,
    standard: t.glassStandardDescription,
    contrast: t.glassHighContrastDescription,
  };
  const motionTexts = {
    calm: t.motionCalmDescription,
    standard: t.motionStandardDescription,
    lively: t.motionLivelyDescription,
  };
  return (
    <GroupedCard>
      <div>
        <SettingsToggleRow
          icon={glassIcon}
          title={t.liquidGlass}
          explanation={t.glassDescription}
          isOn={glass.enabled}
          onChange={(isOn) => glass.setGlassEnabled(isOn)}
        />
        <Unfolding isOpen={glass.enabled}>
          <SettingsChoiceRow<LiquidGlassVisualStyle>
            title={t.visualStyle}
            explanation={styleTexts[glass.visualStyle]}
            choices={[
              { value: 'clear', label: t.glassClear, icon: clear },
              { value: 'standard', label: t.glassStandard, icon: glassIcon },
              { value: 'contrast', label: t.glassHighContrast, icon: contrast },
            ]}
            selected={glass.visualStyle}
            onSelect={(style) => glass.setGlassVisualStyle(style)}
          />
          <SettingsChoiceRow<LiquidGlassMotionLevel>
            title={t.motionLevel}
            explanation={motionTexts[glass.motionLevel]}
            choices={[
              { value: 'calm', label: t.motionCalm, icon: calm },
              { value: 'standard', label: t.glassStandard, icon: standardMotion },
              { value: 'lively', label: t.motionLively, icon: lively },
            ]}
            selected={glass.motionLevel}
            onSelect={(level) => glass.setGlassMotionLevel(level)}
          />
        </Unfolding>
      </div>
    </GroupedCard>
  );
}
