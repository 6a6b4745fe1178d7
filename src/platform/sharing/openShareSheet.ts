/** Lets the user tap once more for what they wanted before. False when they do not want it any longer. */
export type AskForTap = (purpose: 'share' | 'save') => Promise<boolean>;

/** 'refused' when the system has no share sheet, or none for this content. Fails when the system does. */
export async function openShareSheet(
  content: ShareData,
  askForTap: () => Promise<boolean>,
): Promise<'shared' | 'closed' | 'refused'> {
  if (!navigator.canShare?.(content)) return 'refused';
  // Browsers open it within some seconds after a tap, and a large file or picture takes longer.
  if (!navigator.userActivation.isActive && !(await askForTap())) return 'closed';
  try {
    await navigator.share(content);
    return 'shared';
  } catch (error) {
    const reason = error instanceof DOMException ? error.name : '';
    if (reason === 'AbortError') return 'closed';
    if (reason === 'NotAllowedError') return 'refused'; // Some browsers share only the types of a list.
    throw error;
  }
}
