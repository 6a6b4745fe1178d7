import { parseJson } from '#platform';

/** A font that the app can be drawn in. */
export interface AppFontFamily {
  readonly id: string;
  /** Its name in style sheets; null is the device's own font. */
  readonly family: string | null;
  readonly displayName: string;
  readonly fileName: string | null;
}

const importedId = /^custom_imported:\d+$/;
// Both come from backups, too: one ends up in a style sheet, the other names a file to delete.
const familyName = /^[\w-]+$/;
const plainFileName = /^[\w-][\w.-]*$/;

export const AppFontFamily = {
  system: { id: 'platform_system', family: null, displayName: 'System', fileName: null } satisfies AppFontFamily,

  /** A font brought by the user at this time. */
  imported(displayName: string, extension: string, millis: number): AppFontFamily {
    const [id, family] = [`custom_imported:${millis}`, `CorvelinCustomFont${millis}`];
    return { id, family, displayName, fileName: `custom-font-${millis}${extension}` };
  },

  listFromText(text: string | null): readonly AppFontFamily[] {
    const byId = new Map<string, AppFontFamily>();
    for (const font of parseList(text).map(fromJson)) if (font && !byId.has(font.id)) byId.set(font.id, font);
    return [...byId.values()];
  },

  listToText(fonts: readonly AppFontFamily[]): string {
    return JSON.stringify(
      fonts.map(({ id, family, displayName, fileName }) => ({ id, family, displayName, fileName })),
    );
  },
};

function fromJson(value: unknown): AppFontFamily | null {
  const { id, family, displayName, fileName } = (value ?? {}) as Record<keyof AppFontFamily, unknown>;
  if (typeof id !== 'string' || !importedId.test(id) || typeof displayName !== 'string') return null;
  if (typeof family !== 'string' || !familyName.test(family)) return null;
  if (typeof fileName !== 'string' || !plainFileName.test(fileName)) return null;
  return { id, family, displayName, fileName };
}

function parseList(text: string | null): readonly unknown[] {
  const value = parseJson(text);
  return Array.isArray(value) ? value : [];
}
