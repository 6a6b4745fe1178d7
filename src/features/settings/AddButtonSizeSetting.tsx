import './AddButtonSizeSetting.css';
import { useSignal } from '@preact/signals';
import { allTexts } from '#l10n/later';
import { CircularAddButton, Slider } from '#ui_kit';
import { AddButtonSettings } from './AddButtonSettings';

/** The size of the floating add button, with the button itself beside it: the real one lies under this page. */
export function AddButtonSizeSetting({ addButton }: { readonly addButton: AddButtonSettings }) {
  const t = allTexts.value;
  const diameter = useSignal(addButton.floatingDiameter);
  return (
    <div class="add-button-size">
      <Slider
        label={t.newButtonSizeTitle}
        min={AddButtonSettings.diameters.least}
        max={AddButtonSettings.diameters.most}
        step={1}
        value={diameter.value}
        valueText={`${Math.round(diameter.value)} px`}
        onInput={(value) => {
          diameter.value = value;
        }}
        onCommit={(value) => addButton.setFloatingAddButtonDiameter(value)}
      />
      <div class="add-button-size-sample" inert>
        <CircularAddButton label={t.newButtonSizeTitle} diameter={diameter.value} onPress={() => {}} />
      </div>
    </div>
  );
}
