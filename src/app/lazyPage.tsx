import { useSignal } from '@preact/signals';
import type { ComponentType } from 'preact';
import { useEffect } from 'preact/hooks';

/** A component whose code is fetched when it is first shown, so that the first screen need not wait for it. */
export function lazyPage<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  return (props) => {
    const loaded = useSignal<{ readonly Page: ComponentType<Props> } | { readonly error: unknown } | null>(null);
    useEffect(() => {
      load().then(
        (Page) => {
          loaded.value = { Page };
        },
        (error) => {
          loaded.value = { error };
        },
      );
    }, [loaded]);
    if (!loaded.value) return null;
    if ('error' in loaded.value) throw loaded.value.error;
    return <loaded.value.Page {...props} />;
  };
}
