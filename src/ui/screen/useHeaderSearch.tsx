import { useState } from 'react';
import { LayoutAnimation } from 'react-native';
import { useDebounced } from '../useDebounced';
import { HeaderSearch } from './HeaderSearch';

/**
 * A floating header's search: the field that stands in place of the title while it is open, the text in it, and the text once
 * typing rests.
 */
export function useHeaderSearch(placeholder: string, rest = 400) {
  const [isOpen, setOpen] = useState(false);
  const [text, setText] = useState('');
  const search = useDebounced(text, rest);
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
