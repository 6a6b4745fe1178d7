import './CelebrationBurst.css';
import { useSignal } from '@preact/signals';
import { useEffect, useRef } from 'preact/hooks';
import { todoGroupPalette } from './todoGroupColors';

const pieces = 44;
const millis = 1300;

/** Confetti over the page whenever `count` rises. */
export function CelebrationBurst({ count }: { readonly count: number }) {
  const seen = useRef(count);
  const isShown = useSignal(false);
  useEffect(() => {
    if (count === seen.current) return;
    seen.current = count;
    isShown.value = true;
    const timer = setTimeout(() => {
      isShown.value = false;
    }, millis);
    return () => clearTimeout(timer);
  }, [count]);
  if (!isShown.value) return null;
  return (
    <div key={count} class="celebration-burst" aria-hidden="true">
      {Array.from({ length: pieces }, (_, index) => (
        <span key={index} style={flight(index)} />
      ))}
    </div>
  );
}

function flight(index: number) {
  const angle = (index / pieces) * Math.PI * 2 + Math.random() * 0.4;
  const distance = 70 + Math.random() * 190;
  return {
    '--flight-x': `${Math.cos(angle) * distance}px`,
    '--flight-y': `${Math.sin(angle) * distance * 0.9 - 90}px`,
    '--flight-turn': `${Math.random() * 900 - 450}deg`,
    background: todoGroupPalette[index % todoGroupPalette.length],
  };
}
