import { normalizeStickyIllustrationId } from '#features/cards/appearance';
import { pickPicture } from '#features/cards/attachments';
import {
  addToStickyBackgroundImageLibrary,
  blobHashFromImagePath,
  type CardChatSettings,
  type CardThreadPatch,
  cardsBlobRelativePath,
  loadStickyBackgroundImageLibrary,
  normalizeCardColorIndex,
  removeUnnamedFiles,
  saveStickyBackgroundImageLibrary,
} from '#features/cards/core';
import { clampAppearanceFractionDefaultHigh, clampAppearanceFractionDefaultLow } from '#ui_kit/theme';
import type { StickyNoteState } from '../state/StickyNoteState';

const illustrationOpacityKey = 'cards_note_sticky_background_illustration_opacity_default_v1';
const imageOpacityKey = 'cards_note_sticky_background_image_opacity_default_v1';

const nothing = {
  stickyBackgroundIllustrationKey: null,
  stickyBackgroundIllustrationOpacity: null,
  stickyBackgroundImagePath: null,
  stickyBackgroundImageOpacity: null,
} satisfies Partial<CardChatSettings>;

/** Of open notes. A picture is often looked at without the sheet before it is deleted. */
const looksOfNotes = new WeakMap<StickyNoteState, NoteBackground['looksBefore']>();

/** What lies behind a note: a colour, a built-in illustration or one of the user's own pictures. */
export class NoteBackground {
  private isSaving = false;
  /** Of the changes that wait for the one being stored, only the newest matters. */
  private next: CardThreadPatch | null = null;
  private readonly colorBefore: number;
  /** What lay behind the note before each picture: it comes back when one that was only tried is deleted. */
  private readonly looksBefore: Map<string, CardThreadPatch>;

  constructor(private readonly note: StickyNoteState) {
    this.colorBefore = note.thread.value.colorValue;
    this.looksBefore = looksOfNotes.get(note) ?? new Map();
    looksOfNotes.set(note, this.looksBefore);
    if (this.imagePath) addToStickyBackgroundImageLibrary(this.preferences, [this.imagePath]);
  }

  get illustrationId(): string | null {
    return normalizeStickyIllustrationId(this.settings.stickyBackgroundIllustrationKey);
  }

  get imagePath(): string | null {
    return this.settings.stickyBackgroundImagePath;
  }

  /** 0 while something else lies behind the note. */
  get colorValue(): number {
    return this.illustrationId || this.imagePath ? 0 : normalizeCardColorIndex(this.note.thread.value.colorValue);
  }

  /** Of the note, else as the user last chose it for any note. */
  get illustrationOpacity(): number {
    const stored = this.settings.stickyBackgroundIllustrationOpacity;
    const usual = this.illustrationId ? null : this.preferences.getDouble(illustrationOpacityKey);
    return clampAppearanceFractionDefaultLow(stored ?? usual);
  }

  get imageOpacity(): number {
    const stored = this.settings.stickyBackgroundImageOpacity;
    return clampAppearanceFractionDefaultHigh(
      stored ?? (this.imagePath ? null : this.preferences.getDouble(imageOpacityKey)),
    );
  }

  get library(): readonly string[] {
    return loadStickyBackgroundImageLibrary(this.preferences);
  }

  setColor(colorValue: number): void {
    this.looksBefore.clear();
    this.save({ colorValue, chatSettings: nothing });
  }

  /** Null takes the illustration away. */
  setIllustration(id: string | null, opacity = this.illustrationOpacity): void {
    if (id === null) {
      this.save({ colorValue: this.colorBefore, chatSettings: nothing });
      return;
    }
    this.looksBefore.clear();
    this.preferences.setDouble(illustrationOpacityKey, opacity);
    const chatSettings = {
      ...nothing,
      stickyBackgroundIllustrationKey: id,
      stickyBackgroundIllustrationOpacity: opacity,
    };
    this.save({ colorValue: 0, chatSettings });
  }

  setImage(path: string, opacity = this.imageOpacity): void {
    if (path !== this.imagePath && !this.looksBefore.has(path)) this.looksBefore.set(path, this.look);
    this.preferences.setDouble(imageOpacityKey, opacity);
    const chatSettings = { ...nothing, stickyBackgroundImagePath: path, stickyBackgroundImageOpacity: opacity };
    this.save({ colorValue: 0, chatSettings });
  }

  /** Lets the user choose a picture of the device. */
  async addImage(): Promise<void> {
    const { pickFile, files } = this.note.services;
    const picture = await pickPicture(pickFile);
    if (!picture) return;
    await this.note.run(async () => {
      const path = cardsBlobRelativePath((await files.add(picture)).hash);
      if (!path) return;
      addToStickyBackgroundImageLibrary(this.preferences, [path]);
      this.setImage(path);
    });
  }

  /** The picture's file goes, too, when no other note shows it. */
  async deleteImage(path: string): Promise<void> {
    const { cards, files } = this.note.services;
    saveStickyBackgroundImageLibrary(
      this.preferences,
      this.library.filter((other) => other !== path),
    );
    const hash = blobHashFromImagePath(path);
    await this.note.run(async () => {
      if (path === this.imagePath) await cards.changeThread(this.note.thread.value.id, this.lookBefore(path));
      if (hash) await removeUnnamedFiles(cards, files, [hash]);
    });
  }

  private get look(): CardThreadPatch {
    const {
      stickyBackgroundIllustrationKey,
      stickyBackgroundIllustrationOpacity,
      stickyBackgroundImagePath,
      stickyBackgroundImageOpacity,
    } = this.settings;
    const chatSettings = {
      stickyBackgroundIllustrationKey,
      stickyBackgroundIllustrationOpacity,
      stickyBackgroundImagePath,
      stickyBackgroundImageOpacity,
    };
    return { colorValue: this.note.thread.value.colorValue, chatSettings };
  }

  private lookBefore(path: string): CardThreadPatch {
    const look = this.looksBefore.get(path) ?? { colorValue: 0, chatSettings: nothing };
    const earlier = look.chatSettings?.stickyBackgroundImagePath;
    return earlier && !this.library.includes(earlier) ? this.lookBefore(earlier) : look; // That one was deleted, too.
  }

  private get settings(): CardChatSettings {
    return this.note.thread.value.chatSettings;
  }

  private get preferences() {
    return this.note.services.preferences;
  }

  private save(patch: CardThreadPatch): void {
    this.next = patch;
    if (!this.isSaving) void this.saveNewest();
  }

  private async saveNewest(): Promise<void> {
    this.isSaving = true;
    while (this.next) {
      const patch = this.next;
      this.next = null;
      await this.note.changeThread(patch); // It tells of errors itself.
    }
    this.isSaving = false;
  }
}
