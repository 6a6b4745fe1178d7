import './SegmentedTabs.css';
import { Pressable } from '../touch/Pressable';

interface SegmentedTabsProps<Value> {
  /** What the tabs switch. */
  readonly label: string;
  readonly tabs: readonly { readonly value: Value; readonly label: string }[];
  readonly selected: Value;
  readonly onSelect: (value: Value) => void;
}

/** Views that share one place; a pill glides under the shown one. */
export function SegmentedTabs<Value>({ label, tabs, selected, onSelect }: SegmentedTabsProps<Value>) {
  const index = tabs.findIndex((tab) => tab.value === selected);
  return (
    <div
      class="segmented-tabs"
      role="tablist"
      aria-label={label}
      style={{ '--tab-count': tabs.length, '--tab-index': index }}
    >
      {tabs.map((tab) => (
        <Pressable
          key={tab.label}
          role="tab"
          aria-selected={tab.value === selected}
          feedback="none"
          class="segmented-tab"
          onPress={() => onSelect(tab.value)}
        >
          {tab.label}
        </Pressable>
      ))}
    </div>
  );
}
