import { useState } from 'react';
import { LayoutAnimation } from 'react-native';
import { useDebounced } from '../useDebounced';
import { HeaderSearch } from './HeaderSearch';

/**
 * The search in a floating header. `field` takes the title's place while the search is open, `text` is what stands in it, and `search` the
 * same once the user has stopped typing for `pauseMs`.
 */
export function useHeaderSearch(placeholder: string, pauseMs = 400) {
  const [isOpen, setOpen] = useState(false);
  const [text, setText] = useState('');
  const search = useDebounced(text, pauseMs);
  const show = (next: boolean) => {
    LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);
    setOpen(next);
    if (!next) setText('');
  };
  const field = isOpen && (
    <HeaderSearch placeholder={placeholder} value={text} onChange={setText} onClose={() => show(false)} />
  );
  return { text, search, field: field || undefined, open: () => show(true) };
}
