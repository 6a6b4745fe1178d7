import './GroupedPageScaffold.css';
import type { ComponentChildren } from 'preact';
import { ActivityIndicator } from '../marks/ActivityIndicator';
import { GroupedPageHeader } from './GroupedPageHeader';

interface GroupedPageScaffoldProps {
  readonly title: string;
  readonly onBack: () => void;
  readonly action?: ComponentChildren;
  readonly isLoading?: boolean;
  readonly children: ComponentChildren;
}

/** A page of groups below each other. The title stays while they scroll. */
export function GroupedPageScaffold(props: GroupedPageScaffoldProps) {
  const { title, onBack, action, isLoading = false, children } = props;
  return (
    <div class="grouped-page">
      <GroupedPageHeader title={title} onBack={onBack} action={action} />
      {isLoading ? <ActivityIndicator isCentred /> : <main class="grouped-page-content">{children}</main>}
    </div>
  );
}
