import { useCallback, useState } from 'react';
import { Dimensions, type ViewToken } from 'react-native';

/** The lowest height of a row, and of what stands above the first. */
const ROW = 92;
const ABOVE = 120;

/**
 * How many rows from the top are worth a picture: each costs a request and a whole scanned page. It grows by a screenful as
 * the list is scrolled, while the rows themselves are drawn further ahead.
 */
export function useRowsInReach() {
  // Measured once: a list refuses another handler than its first.
  const [screenful] = useState(() => Math.max(1, Math.ceil((Dimensions.get('window').height - ABOVE) / ROW)));
  const [furthest, setFurthest] = useState(0);
  const onViewableItemsChanged = useCallback(
    ({ viewableItems }: { viewableItems: ViewToken[] }) => {
      const last = viewableItems.at(-1)?.index ?? 0;
      setFurthest((before) => Math.max(before, Math.floor(last / screenful)));
    },
    [screenful],
  );
  return { screenful, reach: (furthest + 1) * screenful, onViewableItemsChanged };
}
