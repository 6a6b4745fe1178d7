import fingerprint from 'icon:ic:outline-fingerprint';
import image from 'icon:ic:outline-image';
import update from 'icon:ic:outline-system-update';
import copy from 'icon:ic:round-content-copy';
import trash from 'icon:ic:round-delete-outline';
import forward from 'icon:ic:round-shortcut';
import { useSignal } from '@preact/signals';
import {
  BlockingNotice,
  CircularAddButton,
  IconLabelChip,
  InlineEdit,
  LinkedText,
  PasscodeDigitPad,
  PasscodeProgressDots,
  ReferenceChip,
  SearchMatchText,
  SelectionActionBar,
  SmallTagBadge,
  ThreadAvatar,
} from '#ui_kit';
import type { Examples } from './gallery';

const act = () => undefined;

export const smallExamples: Examples = {
  'Avatars, badges, chips': () => (
    <div class="gallery-line">
      <ThreadAvatar name="Anna" />
      <ThreadAvatar name="👩‍🚀 Space" background="var(--color-card-4)" color="var(--color-on-surface)" />
      <ThreadAvatar name="" />
      <SmallTagBadge label="BETA" />
      <SmallTagBadge label="NEW" isCompact />
      <IconLabelChip icon={image} label="Pictures" onPress={act} />
      <IconLabelChip label="Food" isSelected onPress={act} />
      <CircularAddButton label="Add" diameter={56} onPress={act} />
    </div>
  ),
  Texts: () => (
    <div class="gallery-example text-body">
      <p>
        <SearchMatchText text="Buy tea, then drink tea with Tessa at the teahouse." query="tea" />
      </p>
      <p>
        <LinkedText
          segments={[{ text: 'See ' }, { text: 'corvelin.example', href: 'https://corvelin.example' }]}
          onOpenLink={act}
        />
      </p>
      <ReferenceChip
        author="Me"
        text="The tickets are in the blue folder."
        closeButton={{ label: 'Remove quote', onPress: act }}
      />
    </div>
  ),
  'Editing in place': () => {
    const name = useSignal('Groceries');
    return (
      <div class="text-title">
        <InlineEdit
          label="Name"
          value={name.value}
          findError={(text) => (text === 'Food' ? 'Group name already exists' : null)}
          onSubmit={(text) => {
            name.value = text;
          }}
        />
      </div>
    );
  },
  Selection: () => (
    <div class="gallery-example">
      <SelectionActionBar
        label="Selected messages"
        hasSelection
        actions={[
          { icon: forward, label: 'Forward', onPress: act },
          { icon: copy, label: 'Copy', onPress: act },
          { icon: trash, label: 'Delete', isDestructive: true, onPress: act },
        ]}
      />
    </div>
  ),
  Passcode: () => {
    const digits = useSignal('204');
    return (
      <div class="gallery-example">
        <PasscodeProgressDots filledCount={digits.value.length} showsError={digits.value.length > 6} />
        <p class="gallery-gap" />
        <PasscodeDigitPad
          extraKey={{ icon: fingerprint, label: 'Fingerprint', onPress: act }}
          onDigit={(digit) => {
            digits.value += digit;
          }}
          onDelete={() => {
            digits.value = digits.value.slice(0, -1);
          }}
        />
      </div>
    );
  },
  'Blocking notice': () => (
    <BlockingNotice
      icon={update}
      title="Update required"
      message="This version is no longer supported. Please update to the latest version to keep using Corvelin."
      action={{ label: 'Update now', onPress: act }}
    />
  ),
};
