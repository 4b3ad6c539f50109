import { useEffect, useRef, useState } from 'react';
import type { AddressSelection } from './addressParts';
import {
  fetchPlaceDetails,
  fetchPlaceSuggestions,
  type PlaceSuggestion,
  type SuggestionScope,
} from './placeLookup';

const SHORTEST_SEARCH = 3;
const PAUSE_MS = 300;

interface Options {
  initialValue: string;
  scope: SuggestionScope;
  onSelect: (address: AddressSelection) => void;
  /** The text stands for no picked address any more. */
  onUnpick?: () => void;
}

/** What is typed into the address field, what is suggested for it, and whether an address was taken from there. */
export function useAddressSearch({ initialValue, scope, onSelect, onUnpick }: Options) {
  const [text, setText] = useState(initialValue);
  const [suggestions, setSuggestions] = useState<PlaceSuggestion[]>([]);
  const [open, setOpen] = useState(false);
  const [loading, setLoading] = useState(false);
  const [pickFailed, setPickFailed] = useState(false);
  const picked = useRef(false);
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  /** Only the answer to the latest thing that was typed or picked counts. */
  const latest = useRef(0);

  useEffect(
    () => () => {
      clearTimeout(pause.current);
      latest.current = -1;
    },
    [],
  );

  function begin(next: string) {
    clearTimeout(pause.current);
    latest.current += 1;
    setText(next);
    setPickFailed(false);
    return latest.current;
  }

  const show = (found: PlaceSuggestion[]) => {
    setSuggestions(found);
    setOpen(true);
  };

  async function search(input: string, turn: number) {
    setLoading(true);
    const found = await fetchPlaceSuggestions(input, scope);
    if (turn !== latest.current) return;
    show(found);
    setLoading(false);
  }

  function type(next: string) {
    const turn = begin(next);
    picked.current = false;
    setLoading(false);
    onUnpick?.();
    if (next.length < SHORTEST_SEARCH) show([]);
    else pause.current = setTimeout(() => void search(next, turn), PAUSE_MS);
  }

  async function pick(suggestion: PlaceSuggestion) {
    const turn = begin(suggestion.fullText);
    picked.current = true;
    setOpen(false);
    setLoading(true);
    const address = await fetchPlaceDetails(suggestion.placeId);
    if (turn !== latest.current) return;
    setLoading(false);
    if (address) {
      onSelect(address);
      return;
    }
    picked.current = false;
    setPickFailed(true);
    setOpen(true);
  }

  const reopen = () => setOpen(!picked.current);

  return { text, suggestions, open: open && suggestions.length > 0, loading, pickFailed, type, pick, reopen };
}
