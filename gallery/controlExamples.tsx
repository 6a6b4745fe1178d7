import auto from 'icon:ic:outline-brightness-auto';
import moon from 'icon:ic:outline-dark-mode';
import sun from 'icon:ic:outline-light-mode';
import { useSignal } from '@preact/signals';
import {
  ActivityIndicator,
  CardPercentSlider,
  Checkbox,
  ChoiceList,
  FadeThroughSwitcher,
  GroupedChoiceRow,
  ItemSearchBar,
  SegmentedTabs,
  Slider,
  Switch,
  TextField,
} from '#ui_kit';
import type { Examples } from './gallery';

export const controlExamples: Examples = {
  'Checkbox, switch, wait': () => {
    const isOn = useSignal(true);
    const change = (value: boolean) => {
      isOn.value = value;
    };
    return (
      <div class="gallery-line">
        <Checkbox label="Milk" checked={isOn.value} onChange={change} />
        <Checkbox label="Bread" checked={!isOn.value} onChange={(on) => change(!on)} />
        <Checkbox label="Salt" checked isDisabled onChange={change} />
        <Switch label="Sound" isOn={isOn.value} onChange={change} />
        <Switch label="Light" isOn={!isOn.value} onChange={(on) => change(!on)} />
        <ActivityIndicator />
      </div>
    );
  },
  Choices: () => {
    const theme = useSignal('light');
    const choices = [
      { value: 'light', label: 'Light', icon: sun },
      { value: 'dark', label: 'Dark', icon: moon },
      { value: 'system', label: 'Follow the system', icon: auto },
    ];
    return (
      <GroupedChoiceRow
        label="Theme"
        choices={choices}
        selected={theme.value}
        onSelect={(value) => {
          theme.value = value;
        }}
      />
    );
  },
  'Many choices': () => {
    const calendar = useSignal('home');
    const choices = [
      { value: 'home', label: 'Home' },
      { value: 'team', label: 'Team' },
      { value: 'birthdays', label: 'Birthdays' },
    ];
    return (
      <ChoiceList
        label="Calendar"
        choices={choices}
        selected={calendar.value}
        onSelect={(value) => {
          calendar.value = value;
        }}
      />
    );
  },
  Tabs: () => {
    const tab = useSignal(0);
    const tabs = ['All', 'Pictures', 'Unterhaltungen'].map((label, value) => ({ label, value }));
    return (
      <SegmentedTabs
        label="Media"
        tabs={tabs}
        selected={tab.value}
        onSelect={(value) => {
          tab.value = value;
        }}
      />
    );
  },
  'Pages in turn': () => {
    const shown = useSignal('one');
    const pages = ['one', 'two'].map((key) => ({ key, content: <p class="gallery-row">Page {key}</p> }));
    return (
      <div>
        <SegmentedTabs
          label="Pages"
          tabs={pages.map(({ key }) => ({ value: key, label: key }))}
          selected={shown.value}
          onSelect={(key) => {
            shown.value = key;
          }}
        />
        <div class="gallery-stage">
          <FadeThroughSwitcher pages={pages} shownKey={shown.value} />
        </div>
      </div>
    );
  },
  Sliders: () => {
    const size = useSignal(56);
    const opacity = useSignal(0.665);
    return (
      <div>
        <Slider
          label="Button size"
          min={40}
          max={72}
          step={1}
          value={size.value}
          valueText={`${size.value} px`}
          onInput={(value) => {
            size.value = value;
          }}
        />
        <CardPercentSlider
          label="Opacity"
          value={opacity.value}
          onChange={(value) => {
            opacity.value = value;
          }}
        />
      </div>
    );
  },
  Search: () => {
    const text = useSignal('');
    const input = (value: string) => {
      text.value = value;
    };
    return (
      <div class="gallery-example">
        <ItemSearchBar text={text.value} onInput={input} />
        <ItemSearchBar text={text.value || 'Tickets'} onInput={input} onCancel={() => input('')} />
      </div>
    );
  },
  'Text fields': () => {
    const text = useSignal('');
    const input = (value: string) => {
      text.value = value;
    };
    return (
      <div class="gallery-example">
        <TextField label="Server address" value={text.value} onInput={input} />
        <TextField label="Name" value={text.value || 'Food'} error="This name is already in use." onInput={input} />
      </div>
    );
  },
};
