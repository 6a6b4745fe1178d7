import './AddWidgetHelpSheet.css';
import { allTexts } from '#l10n/later';
import { SettingsNote, Sheet } from '#ui_kit';
import { widgetSample } from './WidgetSample';

interface AddWidgetHelpSheetProps {
  /** On this device. */
  readonly isPossible: boolean;
  readonly onClose: () => void;
}

/** Only the user can put a widget on the home screen; this tells how. */
export function AddWidgetHelpSheet({ isPossible, onClose }: AddWidgetHelpSheetProps) {
  const t = allTexts.value;
  return (
    <Sheet title={t.howToAddToHomeScreen} onClose={onClose}>
      {!isPossible && <SettingsNote text={t.widgetsUnavailable} />}
      <ol class="add-widget-steps">
        {widgetSample().addingSteps.map((step) => (
          <li key={step}>
            <bdi>{step}</bdi>
          </li>
        ))}
      </ol>
    </Sheet>
  );
}
