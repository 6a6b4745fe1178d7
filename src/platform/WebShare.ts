import type { Share, ShareContent } from './Share';

export class WebShare implements Share {
  async share({ text, subject, files }: ShareContent): Promise<'closed' | 'unavailable'> {
    const data = { ...(text && { text }), ...(subject && { title: subject }), ...(files && { files: [...files] }) };
    if (!navigator.canShare?.(data)) return 'unavailable';
    try {
      await navigator.share(data);
    } catch (error) {
      const isDismissed = error instanceof DOMException && error.name === 'AbortError';
      if (!isDismissed) throw error;
    }
    return 'closed';
  }
}
