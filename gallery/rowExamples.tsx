import language from 'icon:ic:outline-language';
import lock from 'icon:ic:outline-lock';
import bell from 'icon:ic:outline-notifications';
import palette from 'icon:ic:outline-palette';
import trash from 'icon:ic:round-delete-outline';
import { useSignal } from '@preact/signals';
import {
  Button,
  EmptyState,
  GroupedCard,
  SettingsBanner,
  SettingsChoiceRow,
  SettingsNote,
  SettingsRow,
  SettingsSection,
  SettingsToggleRow,
  SettingsValueTable,
} from '#ui_kit';
import type { Examples } from './gallery';

const act = () => undefined;

export const rowExamples: Examples = {
  'Settings rows': () => (
    <GroupedCard>
      <SettingsRow icon={palette} title="Appearance" value="Light, Fresh Teal" onPress={act} />
      <SettingsRow icon={language} title="Language" value="Português (Brasil) und noch mehr" onPress={act} />
      <SettingsRow icon={lock} title="App lock" subtitle="Asks for the passcode after one minute" onPress={act} />
      <SettingsRow icon={bell} title="Reminders" value="Off" isEnabled={false} onPress={act} />
      <SettingsRow icon={trash} title="Delete all data" isDestructive onPress={act} />
    </GroupedCard>
  ),
  'Switch rows': () => {
    const isOn = useSignal(true);
    const change = (value: boolean) => {
      isOn.value = value;
    };
    const explanation = 'Short vibrations answer your touch. They need a phone that can vibrate.';
    return (
      <GroupedCard>
        <SettingsToggleRow icon={bell} title="Haptics" explanation={explanation} isOn={isOn.value} onChange={change} />
        <SettingsToggleRow icon={palette} title="Page transitions" isOn={!isOn.value} onChange={(on) => change(!on)} />
        <SettingsToggleRow icon={lock} title="Unlock with fingerprint" isOn isEnabled={false} onChange={change} />
      </GroupedCard>
    );
  },
  'Choice rows': () => {
    const choice = useSignal('Calm');
    return (
      <GroupedCard>
        {[2, 3].map((count) => (
          <SettingsChoiceRow
            key={count}
            icon={palette}
            title="Motion"
            explanation="How lively things move."
            choices={['Calm', 'Standard', 'High contrast'].slice(0, count).map((label) => {
              return { value: label, label, icon: bell };
            })}
            selected={choice.value}
            onSelect={(value) => {
              choice.value = value;
            }}
          />
        ))}
      </GroupedCard>
    );
  },
  'A section with everything': () => (
    <SettingsSection title="Reminders" explanation="A reminder is a notification at the time you choose.">
      <div class="gallery-example">
        <SettingsBanner
          icon={bell}
          text="Notifications are switched off."
          isError
          action={{ label: 'Settings', onPress: act }}
        />
        <SettingsBanner icon={language} text="The app now speaks your language." />
        <GroupedCard>
          <SettingsRow title="In 1 hour" onPress={act} />
          <SettingsRow title="Tomorrow" onPress={act} />
        </GroupedCard>
        <SettingsNote text="Reminders come at the minute you chose, even when the app is closed." />
        <SettingsValueTable
          rows={[
            ['Status', 'On'],
            ['Last sync', 'Today at 14:05, 3 notes sent and 12 received without conflicts'],
          ]}
        />
      </div>
    </SettingsSection>
  ),
  'Nothing here': () => (
    <EmptyState
      icon={bell}
      title="No reminders yet"
      message="Set a reminder on a note or a todo, and it shows up here."
      action={<Button label="New note" onPress={act} />}
    />
  ),
};
