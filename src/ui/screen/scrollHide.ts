/**
 * Whether a bar hides or shows as the content scrolls: it leaves after some travel downwards, and comes back after the same
 * travel upwards, near the top, or when there is next to nothing to scroll.
 */
export interface ScrollTrack {
  /** None before the first event of a list. */
  offset: number | null;
  hidden: boolean;
  /** Distance scrolled since the direction turned or the bar last moved. */
  travel: number;
}

interface ScrollPosition {
  offset: number;
  contentHeight: number;
  visibleHeight: number;
}

const SCROLLABLE = 100;
const NEAR_TOP = 10;
const TRAVEL = 8;

export const restingTrack: ScrollTrack = { offset: 0, hidden: false, travel: 0 };

export function followScroll(track: ScrollTrack, position: ScrollPosition): ScrollTrack {
  const { offset, contentHeight, visibleHeight } = position;
  const delta = offset - (track.offset ?? offset);
  const settle = (hidden: boolean, travel: number): ScrollTrack => ({
    offset,
    hidden,
    travel: hidden === track.hidden ? travel : 0,
  });

  if (contentHeight - visibleHeight < SCROLLABLE || offset <= NEAR_TOP) return settle(false, track.travel);
  const travel = (delta * track.travel < 0 ? 0 : track.travel) + delta;
  if (travel > TRAVEL) return settle(true, travel);
  return settle(travel < -TRAVEL ? false : track.hidden, travel);
}
