import { render } from 'preact';

export function startApp(): void {
  const root = document.getElementById('app');
  if (root) render(<h1>Corvelin</h1>, root);
}
