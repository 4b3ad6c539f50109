import { useEffect, useRef, useState } from 'react';
import { useSearch } from '@/ui/read/useSearch';
import type { AddressSelection } from './addressParts';
import {
  fetchPlaceDetails,
  fetchPlaceSuggestions,
  type PlaceSuggestion,
  type SuggestionScope,
} from './placeLookup';

const SHORTEST_SEARCH = 3;

interface Options {
  initialValue: string;
  scope: SuggestionScope;
  onSelect: (address: AddressSelection) => void;
  /** Called with each new text, typed or suggested. The details of a suggestion follow, unless they can't be read. */
  onType?: (text: string) => void;
}

/** The state of an address field: its text, the suggestions for it, and the picked address whose details are being read. */
export function useAddressSearch({ initialValue, scope, onSelect, onType }: Options) {
  const [text, setText] = useState(initialValue);
  /** Whether the text was typed or picked. Only typed text is searched for. */
  const [source, setSource] = useState<'given' | 'typed' | 'picking' | 'picked' | 'failed pick'>('given');
  const { found, searching } = useSearch({
    question: ['addresses', scope],
    text,
    search: (input) => fetchPlaceSuggestions(input, scope),
    minLength: SHORTEST_SEARCH,
    enabled: source === 'typed',
  });
  /** The picked suggestion whose details are being read. Typing on, or leaving the screen, drops it. */
  const awaited = useRef<PlaceSuggestion | null>(null);
  useEffect(
    () => () => {
      awaited.current = null;
    },
    [],
  );

  function change(next: string) {
    setText(next);
    onType?.(next);
  }

  function type(next: string) {
    awaited.current = null;
    change(next);
    setSource('typed');
  }

  async function pick(suggestion: PlaceSuggestion) {
    awaited.current = suggestion;
    change(suggestion.fullText);
    setSource('picking');
    const address = await fetchPlaceDetails(suggestion.placeId);
    if (awaited.current !== suggestion) return;
    setSource(address ? 'picked' : 'failed pick');
    if (address) onSelect(address);
  }

  const pickFailed = source === 'failed pick';
  return {
    text,
    suggestions: found,
    open: (source === 'typed' || pickFailed) && found.length > 0,
    loading: searching || source === 'picking',
    pickFailed,
    type,
    pick,
  };
}
