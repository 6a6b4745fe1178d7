import './SettingsValueTable.css';

interface SettingsValueTableProps {
  readonly rows: readonly (readonly [label: string, value: string])[];
}

/** Facts: a short label and what holds now. */
export function SettingsValueTable({ rows }: SettingsValueTableProps) {
  return (
    <dl class="settings-value-table">
      {rows.map(([label, value]) => (
        <div key={label} class="settings-value-table-row">
          <dt>{label}</dt>
          <dd>
            <bdi>{value}</bdi>
          </dd>
        </div>
      ))}
    </dl>
  );
}
