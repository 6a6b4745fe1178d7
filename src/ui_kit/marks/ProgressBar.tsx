import './ProgressBar.css';

interface ProgressBarProps {
  /** What moves on; the text around it may say so as well. */
  readonly label?: string;
  /** Null as long as nobody knows. */
  readonly value: number | null;
  readonly max?: number;
  readonly class?: string;
}

export function ProgressBar({ label, value, max = 1, class: className = '' }: ProgressBarProps) {
  return <progress class={`progress-bar ${className}`} aria-label={label} max={max} value={value ?? undefined} />;
}
