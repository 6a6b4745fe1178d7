import alarm from 'icon:ic:outline-alarm';
import archive from 'icon:ic:outline-archive';
import pin from 'icon:ic:outline-push-pin';
import trash from 'icon:ic:round-delete-outline';
import edit from 'icon:ic:round-edit-note';
import more from 'icon:ic:round-more-horiz';
import {
  askChoice,
  askForLogin,
  askForText,
  Button,
  confirmDestructiveAction,
  GroupedCard,
  IconButton,
  type Navigator,
  SettingsRow,
  Sheet,
  showAnchoredPopupMenu,
  showFloatingSnackBar,
  TextField,
} from '#ui_kit';
import type { Examples } from './gallery';

const act = () => undefined;

export function overlayExamples(navigator: Navigator): Examples {
  const openSheet = (rows: number) => {
    return navigator.push((page) => {
      return (
        <Sheet title="Reminder" action={<Button label="Done" look="plain" onPress={page.close} />} onClose={page.close}>
          <GroupedCard>
            {Array.from({ length: rows }, (_, index) => (
              <SettingsRow key={index} icon={alarm} title={`In ${index + 1} hours`} value="Today" onPress={act} />
            ))}
          </GroupedCard>
          <p class="gallery-gap" />
          <TextField label="Note" value="" onInput={act} />
        </Sheet>
      );
    }, 'sheet');
  };
  const menu = [
    { value: 'pin', label: 'Pin', icon: pin },
    { value: 'archive', label: 'Archive', icon: archive },
    { value: 'delete', label: 'Delete', icon: trash, isDestructive: true, hasDividerBefore: true },
  ];
  return {
    Sheets: () => (
      <div class="gallery-line">
        <Button label="Short sheet" look="tinted" onPress={() => openSheet(3)} />
        <Button label="Long sheet" look="tinted" onPress={() => openSheet(20)} />
      </div>
    ),
    Dialogs: () => (
      <div class="gallery-line">
        <Button
          label="Confirm"
          look="tinted"
          onPress={() =>
            confirmDestructiveAction(navigator, {
              title: 'Delete this note?',
              message: 'It stays in the trash for 30 days.',
              confirmLabel: 'Delete',
            })
          }
        />
        <Button
          label="Text"
          look="tinted"
          onPress={() => askForText(navigator, { title: 'Rename group', icon: edit, hint: 'Name', value: 'Food' })}
        />
        <Button
          label="Login"
          look="tinted"
          onPress={() =>
            askForLogin(navigator, {
              title: 'notes.example.org asks for its login',
              message: 'It has a name and password of its own.',
              connect: async ({ password }) => (password === 'right' ? null : 'The password is "right".'),
            })
          }
        />
        <Button
          label="Choices"
          look="tinted"
          onPress={() =>
            askChoice(navigator, {
              title: 'Keep the reminder?',
              message: 'This todo still has a reminder tomorrow at 9:00.',
              icon: alarm,
              choices: [
                { answer: 1, label: 'Keep the reminder' },
                { answer: 2, label: 'Keep it for today only' },
                { answer: 3, label: 'Clear the reminder' },
              ],
            })
          }
        />
      </div>
    ),
    Menu: () => (
      <div class="gallery-line" id="menu">
        <IconButton
          icon={more}
          label="More"
          onPress={() => {
            const button = document.querySelector('#menu button');
            if (button) void showAnchoredPopupMenu(navigator, button, menu);
          }}
        />
      </div>
    ),
    Message: () => (
      <div class="gallery-line">
        <Button
          label="Message with action"
          look="tinted"
          onPress={() =>
            showFloatingSnackBar('Moved to the trash', { duration: 60000, action: { label: 'Undo', onPress: act } })
          }
        />
        <Button
          label="Long message"
          look="tinted"
          onPress={() =>
            showFloatingSnackBar(
              'The backup could not be written because the folder is gone. Choose another folder in the settings and try again.',
            )
          }
        />
      </div>
    ),
  };
}
