import linkIcon from 'icon:ic:round-link';
import { useSignal } from '@preact/signals';
import { useMemo } from 'preact/hooks';
import { Icon } from '#ui_kit';
import type { LinkPreviewServices } from './LinkPreviewServices';

interface LinkPreviewCardProps {
  readonly link: string;
  readonly services: LinkPreviewServices;
}

export function LinkPreviewCard({ link, services }: LinkPreviewCardProps) {
  const { preview, icon } = useMemo(() => services.linkPreviews.show(link), [link, services]);
  if (!preview.value) return <span class="link-preview-room" />;
  const { title, host } = preview.value;
  return (
    <a
      class="link-preview-card"
      href={link}
      onClick={(event) => {
        event.preventDefault();
        services.urlLauncher.open(link);
      }}
    >
      <Favicon url={icon.value} />
      <span class="link-preview-texts">
        <span class="link-preview-title" dir="auto">
          {title ?? host}
        </span>
        {title !== null && <span class="link-preview-host">{host}</span>}
      </span>
    </a>
  );
}

function Favicon({ url }: { readonly url: string | null | undefined }) {
  const isUnreadable = useSignal(false);
  const hasNone = url === null || isUnreadable.value;
  return (
    <span class="link-preview-icon">
      {hasNone && <Icon icon={linkIcon} size={16} />}
      {url && !hasNone && <img src={url} alt="" decoding="sync" onError={() => (isUnreadable.value = true)} />}
    </span>
  );
}
