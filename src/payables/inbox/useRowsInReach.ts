import { useCallback, useState } from 'react';
import { Dimensions, type ViewToken } from 'react-native';

/** The least height of a row, and of the search and tabs above the first row. */
const ROW = 92;
const ABOVE = 120;

/**
 * Tells the document inbox for which rows to load the scanned pages: those on the screen and above it. The list draws rows
 * further ahead, and each picture costs a request and a whole page. `reach` grows by a screenful as the list is scrolled.
 */
export function useRowsInReach() {
  // Measured once, because the handler depends on it and `FlatList` throws when its handler changes.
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
