import './CardChatComposer.css';
import add from 'icon:ic:baseline-add';
import send from 'icon:ic:baseline-arrow-upward';
import camera from 'icon:ic:outline-camera-alt';
import idea from 'icon:ic:outline-emoji-objects';
import file from 'icon:ic:outline-insert-drive-file';
import gallery from 'icon:ic:outline-photo-library';
import switchSide from 'icon:ic:outline-swap-horiz';
import todo from 'icon:ic:round-check-circle-outline';
import { referenceLabel } from '#features/cards/appearance';
import { QuotedThumbnail, VoiceRecordButton } from '#features/cards/attachments';
import { allTexts } from '#l10n/later';
import {
  hapticImpactIfEnabled,
  Icon,
  IconButton,
  type IconShape,
  Pressable,
  ReferenceChip,
  typeEarlyText,
  Unfolding,
} from '#ui_kit';
import { openReference } from './messages/openReference';
import { chatSideDisplayName } from './state/chatSideDisplayName';
import { sendCaptured, sendPicked, sendVoice } from './state/sendAttachments';
import type { ThreadChatPageState } from './state/ThreadChatPageState';

/** Where the next message is written. */
export function CardChatComposer({ chat }: { readonly chat: ThreadChatPageState }) {
  const { composer, settings, services } = chat;
  const t = allTexts.value;
  const hasText = composer.hasText.value;
  const isTodo = composer.composerType.value === 'todo';
  const reference = composer.reference.value;
  const clearReference = () => composer.quote(null);
  const toggleMore = () => {
    chat.isMoreOpen.value = !chat.isMoreOpen.value;
    // The panel takes the place of the keyboard, also of one that waits for the field.
    if (chat.isMoreOpen.value) document.querySelector<HTMLElement>('textarea:focus')?.blur();
  };
  return (
    <footer class="chat-composer" data-author={composer.author.value} data-lower-bar>
      {composer.author.value === 'receiver' && <OtherAuthor chat={chat} />}
      <div class="chat-composer-line">
        <IconButton
          class="chat-composer-type"
          icon={isTodo ? todo : idea}
          iconSize={28}
          label={t.switchToName(isTodo ? t.cardKindIdea : t.cardKindTask)}
          onPress={() => composer.toggleType()}
        />
        <div class="chat-composer-field">
          <ComposerField chat={chat} />
          <VoiceRecordButton
            services={chat.services}
            target={() => ({ threadId: chat.thread.peek().id, author: composer.author.peek() })}
            isHidden={hasText}
            onRecorded={(recording) => void sendVoice(chat, recording)}
          />
        </div>
        {/* Two buttons that stay: the second tap of a double tap on Send must not mean the other one. */}
        <IconButton
          class="chat-composer-send"
          hidden={!hasText}
          icon={send}
          iconSize={18}
          look="filled"
          label={t.send}
          onPress={(button) => {
            hapticImpactIfEnabled();
            void chat.sendText();
            if (button === document.activeElement) chat.composerField.current?.focus(); // This button goes.
          }}
        />
        <IconButton
          hidden={hasText}
          icon={add}
          iconSize={30}
          label={t.more}
          aria-expanded={chat.isMoreOpen.value}
          onPress={toggleMore}
        />
      </div>
      {reference && (
        <div class="chat-composer-quote">
          <ReferenceChip
            author={chatSideDisplayName(settings.value, reference.authorSnapshot)}
            text={referenceLabel(reference)}
            picture={<QuotedThumbnail reference={reference} cards={services.cards} files={services.files} size={30} />}
            onOpen={() => void openReference(chat, reference, clearReference)}
            closeButton={{ label: t.close, onPress: clearReference }}
          />
        </div>
      )}
      <Unfolding isOpen={chat.isMoreOpen.value}>
        <ComposerActions chat={chat} />
      </Unfolding>
    </footer>
  );
}

/** Whoever writes for the other side sees it at the text, also long after the switch, and comes back from here. */
function OtherAuthor({ chat }: { readonly chat: ThreadChatPageState }) {
  const settings = chat.settings.value;
  const name = chatSideDisplayName(settings, 'receiver');
  return (
    <Pressable
      class="chat-composer-author"
      aria-label={`${name}. ${allTexts.value.switchToName(chatSideDisplayName(settings, 'sender'))}`}
      onPress={() => chat.composer.switchAuthor()}
    >
      <span dir="auto" class="chat-composer-author-name">
        {name}
      </span>
      <Icon icon={switchSide} size={16} />
    </Pressable>
  );
}

function ComposerActions({ chat }: { readonly chat: ThreadChatPageState }) {
  const { composer, settings } = chat;
  const t = allTexts.value;
  const author = composer.author.value;
  const name = chatSideDisplayName(settings.value, author);
  const otherName = chatSideDisplayName(settings.value, author === 'sender' ? 'receiver' : 'sender');
  return (
    <div class="chat-composer-actions">
      <ComposerAction
        icon={switchSide}
        name={name}
        label={`${name}. ${t.switchToName(otherName)}`}
        onPress={() => composer.switchAuthor()}
      />
      <ComposerAction icon={gallery} name={t.photos} onPress={() => void sendPicked(chat, 'gallery')} />
      <ComposerAction icon={camera} name={t.iconCamera} onPress={() => void sendCaptured(chat)} />
      <ComposerAction icon={file} name={t.attachmentFile} onPress={() => void sendPicked(chat, 'files')} />
    </div>
  );
}

interface ComposerActionProps {
  readonly icon: IconShape;
  readonly name: string;
  /** When the name does not say what happens. */
  readonly label?: string;
  readonly onPress: () => void;
}

function ComposerAction({ icon, name, label = name, onPress }: ComposerActionProps) {
  return (
    <Pressable class="chat-composer-action" aria-label={label} onPress={onPress}>
      <Icon icon={icon} size={20} />
      <span>{name}</span>
    </Pressable>
  );
}

/** Alone in its component, because it changes with every letter. */
function ComposerField({ chat }: { readonly chat: ThreadChatPageState }) {
  const { composer } = chat;
  const text = composer.text.value;
  const hint = composer.composerType.value === 'todo' ? allTexts.value.addTodoHint : allTexts.value.typeYourIdeaHint;
  return (
    <>
      <div class="chat-composer-size" aria-hidden="true">
        {text}&#8203;
      </div>
      <textarea
        ref={chat.composerField}
        class="chat-composer-input"
        dir="auto"
        rows={1}
        aria-label={hint}
        placeholder={hint}
        value={text}
        onInput={(event) => composer.type(event.currentTarget.value)}
        onFocus={() => {
          chat.isMoreOpen.value = false;
          void typeEarlyText();
        }}
        onClick={() => {
          // What is being answered stays in sight.
          if (!composer.reference.peek()) void chat.scrollToBottom(true);
        }}
      />
    </>
  );
}
